#include <gtest/gtest.h>

#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/TimeService.h"
#include "shop/offers/offers.h"
#include "shop/ui/shopper.h"
#include "support/allocations.h"

// An idle shop must not allocate memory. The offers, the staged offer and the web shop are all updated by the clock, so
// the test only calls the clock's update, including all batched callbacks.
TEST(IdleShop, SixOffersAStagedOneAndTheWebShopAskForNoMemory) {
    Driver game({.level = 10, .date = chainDay(), .save = meetsAdFreeOffers});
    game.backToLevel();
    game.restart(TimeSpan::FromHours(25));  // after the staged offer's initial pause
    game.wait(5);
    game.backToLevel();
    OffersService& offers = offersOf(game);
    for (const char* id : {"TeaParty", "LunchBreak", "PickACake", "BridgeJar"}) {
        offers.RemoveOfferByIDAndAllowToReactivate(id, OfferTypes::SpecialOffers);
        offers.AddManualOffer(*OfferData::Find(id), true, 24 * 60);
    }
    publish(UIGemPurchaseEvent{500});  // spends many gems, so that the web shop's reminder is pending
    game.wait(2);
    ASSERT_EQ(offers.AllActiveOffers.size(), 6u);
    ASSERT_EQ(game.account().IAPData->StagedOfferData->InProgress.begin()->second.StageIndex, 1);
    ASSERT_EQ(game.whatIsHeld(), "");

    auto& clock = game.service<TimeService>();
    const long before = allocations();
    for (int update = 0; update < 100; ++update) clock.Update(1, clock.NowTicks() + 1, true);
    if (recyclesMemory()) EXPECT_EQ(allocations() - before, 0);
}
