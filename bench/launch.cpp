// Measures how long startup may have to wait for third-party services: the game time from the creation of their
// launcher until partner analytics are set up.
#include <benchmark/benchmark.h>

#include "analytics/launch/Startups.h"
#include "analytics/launch/TollmarkLaunchAllExternalTools.h"
#include "support/driver.h"

static void launchBeforeTheStartGoesOn(benchmark::State& state) {
    for (auto _ : state) {
        Driver game({.startsByHand = true});
        game.frameSeconds = 1. / 60;
        game.launch();
        game.waitUntil("the launcher",
                       [] { return ServiceUtilities::TryGetServiceItem<TollmarkLaunchAllExternalTools>(); });
        const double begun = game.time();
        game.waitUntil("the partner analytics", [] { return *CrashlyticsStartup::SetupComplete; });
        state.SetIterationTime(game.time() - begun);
        game.kill();
    }
}
BENCHMARK(launchBeforeTheStartGoesOn)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
