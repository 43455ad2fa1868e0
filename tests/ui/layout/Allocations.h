// The number of allocations on this thread so far, for tests of code that must not allocate.
#pragma once

#include <cstddef>

size_t CountAllocations();
