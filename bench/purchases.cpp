// Measures how long a player waits after pressing Pay, and what a staged offer costs per tick while its stage does not
// change.
#include <benchmark/benchmark.h>

#include <chrono>

#include "account/api/AccountPanelIds.h"
#include "once.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "shop/purchases/IAPService.h"
#include "shop/staged/StagedOfferService.h"
#include "support/allocations.h"
#include "support/driver.h"

// Measures the time from pressing Pay until the progress popup closes: game time, plus the real time of the work done.
static void fromPayToReward(benchmark::State& state) {
    Driver game({.level = 3});
    game.frameSeconds = 1. / 60;
    auto& purchases = game.service<IAPService>();
    auto& dialog = game.service<MockPlatformDialog>();
    for (auto _ : state) {
        run(purchases.PurchaseItem(*purchases.FindIAPData("GemsJar"), {}));
        game.wait(1);
        const double pressed = game.time();
        const auto begun = std::chrono::steady_clock::now();
        dialog.Press(LocalBilling::Pay);
        game.waitUntilGone(TollmarkPanelIds::POPUP_IAPPURCHASE_PROGRESS);
        const std::chrono::duration<double> worked = std::chrono::steady_clock::now() - begun;
        state.SetIterationTime(game.time() - pressed + worked.count());
    }
}
BENCHMARK(fromPayToReward)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(rounds(5));

static void stagedOfferWithNothingDue(benchmark::State& state) {
    Driver game({.level = 4});
    auto& offers = game.service<StagedOfferService>();
    const IAPStagedOffer& offer = *Asset<StagedOfferSettings>("settings/shop/StagedOffers")->RemoveAdsOffer;
    offers.TryGetActiveStage(offer);
    const long before = allocations();
    for (auto _ : state) benchmark::DoNotOptimize(offers.TryGetActiveStage(offer));  // the work of one tick
    state.counters["allocations"] = double(allocations() - before);
}
BENCHMARK(stagedOfferWithNothingDue);
