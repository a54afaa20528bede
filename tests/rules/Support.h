#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

// Every test begins with an empty scene, clocks at 0, seed 1, no resources, no singletons and an empty home folder of
// its own (Folders::Data()), and fails if an error was logged that it did not take.

// The errors logged since the last call.
std::vector<std::string> TakeErrors();

void RunFrames(int frames);
void RunSeconds(float seconds);

// Of a file in the source tree: SourcePath("content/Config").
std::string SourcePath(const std::string& relative);
