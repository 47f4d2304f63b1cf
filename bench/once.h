#pragma once
#include <cstdlib>
#include <string_view>

// With BENCHMARK_MIN_TIME=0 in the environment, each benchmark runs only once and briefly, which shows that it still
// works. The library itself obeys this for benchmarks without a fixed number of rounds; all others ask here.
inline bool isOnce() {
    const char* time = std::getenv("BENCHMARK_MIN_TIME");
    return time && time == std::string_view("0");
}
inline int rounds(int usual) { return isOnce() ? 1 : usual; }
