#pragma once
#include <string>
#include <string_view>

// For the terminal, which obeys control characters, whoever has written them: line feed and tab alone are kept.
std::string PlainText(std::string_view text);
