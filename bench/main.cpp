#include <benchmark/benchmark.h>

#include "panels.h"

int main(int count, char** arguments) {
    registerPanels();
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
