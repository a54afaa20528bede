#include "engine/Shared.h"

#include <utility>
#include <vector>

namespace {

// Never freed: statics may hold what is kept.
std::vector<std::shared_ptr<const void>>& TheKept() {
    static auto* kept = new std::vector<std::shared_ptr<const void>>;
    return *kept;
}

} // namespace

void KeepThisFrame(std::shared_ptr<const void> object) {
    TheKept().push_back(std::move(object));
}

// By index: what is freed may keep more.
void FreeKept() {
    auto& kept = TheKept();
    for (size_t i = 0; i < kept.size(); ++i) kept[i].reset();
    kept.clear();
}
