#pragma once
#include <string>
#include <vector>

namespace Utility {

// A numbered text in this person's mouth: the scripts' Voices.Say may word it. {0}, {1}, ... stand for the names.
std::string SpokenText(const std::string& speaker, int id, const std::vector<std::string>& names = {});

} // namespace Utility
