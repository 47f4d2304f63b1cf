#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include "panels.h"

int main(int count, char** arguments) {
    registerPanels();
    benchmark::Initialize(&count, arguments);
    if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
    benchmark::RunSpecifiedBenchmarks();
    return testing::UnitTest::GetInstance()->ad_hoc_test_result().Failed();  // 1 if a Driver has reported a failure
}
