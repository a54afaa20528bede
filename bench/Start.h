#pragma once

// The start is timed in a process of its own, so that loading the libraries counts: the benchmark program once more,
// called with this word, and a second one for a start with the logo.
constexpr const char* StartOnceWord = "--start-once";
int StartOnce(bool logo);
