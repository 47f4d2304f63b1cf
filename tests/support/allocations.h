#pragma once

// Returns how many times this thread has allocated memory with `new`. For tests and benchmarks of code that must not
// allocate.
long allocations();

// Returns whether the engine reuses freed memory, so that whole frames can do without allocations. With
// AddressSanitizer it does not, and allocations() also counts the malloc calls of libraries.
constexpr bool recyclesMemory() { return !__has_feature(address_sanitizer); }
