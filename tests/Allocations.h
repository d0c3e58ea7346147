/// Counts every `new` of the test program, to guard code that must not allocate.
#pragma once

#include <cstddef>

size_t AllocationCount();
