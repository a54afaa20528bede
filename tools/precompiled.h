// Read before every source file. Only libraries: a change here builds everything again.
#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <coroutine>
#include <cstring>
#include <deque>
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <ranges>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <variant>
#include <vector>

#if GTEST_HAS_PTHREAD
#include <gmock/gmock.h>
#endif

// Each of these would otherwise be worked out anew in most files.
inline std::string PrecompiledUses(std::vector<std::string> names, std::function<void()> call) {
    std::map<std::string, int> counts;
    std::unordered_map<std::string, size_t> places;
    std::optional<std::string> first = names.emplace_back(names.front());
    std::vector<int> numbers{counts[*first], int(places[*first])};
    call();
    return fmt::format("{} {} {}", *first, numbers.emplace_back(0), 0.0f);
}
