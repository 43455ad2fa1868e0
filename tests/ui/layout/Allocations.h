// How often this thread has taken memory so far, for tests of what must run without.
#pragma once

#include <cstddef>

size_t CountAllocations();
