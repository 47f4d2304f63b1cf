#pragma once
#include <cstdlib>
#include <string_view>

// With BENCHMARK_MIN_TIME=0 in the environment, each benchmark runs only once and briefly, as a smoke test. The library
// itself handles this, except for benchmarks with a fixed number of iterations. Those must use `rounds`.
inline bool isOnce() {
    const char* time = std::getenv("BENCHMARK_MIN_TIME");
    return time && time == std::string_view("0");
}
inline int rounds(int usual) { return isOnce() ? 1 : usual; }
