#pragma once
#include <algorithm>
#include <chrono>

// Records the duration of the longest of several steps.
struct Longest {
    double seconds = 0;

    template <class Step>
    void time(const Step& step) {
        const auto begin = std::chrono::steady_clock::now();
        step();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        seconds = std::max(seconds, taken.count());
    }
};
