// Benchmarks frames without offers and with six active ones, while no offer starts or ends. The difference is the cost
// of the offers.
#include <benchmark/benchmark.h>

#include "once.h"
#include "shop/offers/offers.h"
#include "support/allocations.h"

static void offersIdleFrame(benchmark::State& state) {
    Driver game({.level = 7, .date = chainDay()});
    OffersService& offers = offersOf(game);
    if (state.range(0)) {
        for (const char* id : {"TeaParty", "LunchBreak", "PickACake", "BridgeJar"}) {
            offers.RemoveOfferByIDAndAllowToReactivate(id, OfferTypes::SpecialOffers);
            offers.AddManualOffer(*OfferData::Find(id), true, 24 * 60);
        }
    } else {
        while (!offers.AllActiveOffers.empty()) offers.RemoveOffer(*offers.AllActiveOffers.begin());
    }
    game.frameSeconds = 1. / 60;
    game.wait(5);
    const long before = allocations();
    for (auto _ : state) game.frame();
    state.counters["offers"] = double(offers.AllActiveOffers.size());
    state.counters["allocations"] =
        benchmark::Counter(double(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(offersIdleFrame)->Unit(benchmark::kMicrosecond)->Arg(0)->Arg(6)->Iterations(rounds(6000));
