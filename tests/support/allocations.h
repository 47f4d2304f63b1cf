#pragma once

// How often this thread has asked for memory with `new`. For tests and benchmarks of code that must not do so.
long allocations();

// Under the sanitizers the engine keeps no freed memory for later, and what libraries get from malloc counts as well,
// so that whole frames do ask for some.
constexpr bool recyclesMemory() { return !__has_feature(address_sanitizer); }
