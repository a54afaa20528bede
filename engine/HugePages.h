#pragma once
#include <sys/mman.h>

// For room of many megabytes that is about to be written for the first time: where the system has huge pages, it then
// is not interrupted at every 4 kB, which would take longer than the writing.
inline void UseHugePages(void* start, size_t length) {
    constexpr size_t HugePage = 2 << 20;
    if (std::align(HugePage, HugePage, start, length)) madvise(start, length / HugePage * HugePage, MADV_HUGEPAGE);
}
