#pragma once
#include <string>
#include <string_view>

namespace Utility {

// 32 lower-case hexadecimal digits.
std::string GetMD5Hash(std::string_view bytes);

} // namespace Utility
