#pragma once

// How often this thread has called operator new.
long AllocationCount();

template<class F> long CountAllocations(F call) {
    const long before = AllocationCount();
    call();
    return AllocationCount() - before;
}
