#include "tests/rules/Allocations.h"

#include <cstdlib>
#include <new>

namespace {

thread_local long g_count = 0;

} // namespace

long AllocationCount() {
    return g_count;
}

// The address sanitizer keeps its own operator new, with which it finds mismatched deletes, and tells of each call.
#if __has_feature(address_sanitizer)

extern "C" void __sanitizer_malloc_hook(const volatile void*, size_t) {
    ++g_count;
}

#else

void* operator new(size_t size) {
    ++g_count;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}

#endif
