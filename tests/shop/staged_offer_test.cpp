#include <gtest/gtest.h>

#include <algorithm>

#include "backend/api/CohortMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/GameStateHold.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "shop/api/OfferMessages.h"
#include "shop/staged/StagedOfferService.h"
#include "shop/ui/shopper.h"
#include "support/driver.h"

namespace staged_offer {

// A game with a staged offer for the test, in addition to the shipped one.
struct Staged {
    explicit Staged(const std::string& stages, const std::string& conditions = "{}")
        : game(
              {.level = 2,
               .content =
                   {{"GameData/shop/TestStages.json",
                     R"({"type": "IAPStagedOffer", "Id": 7, "BaselineProduct": "./products/RemoveAdsWeekly", "Stages": [)" +
                         stages + R"(], "Conditions": )" + conditions + "}"}},
               .prepare =
                   [](Scope&) {
                       Asset<StagedOfferSettings>("settings/shop/StagedOffers")
                           ->StagedOffers.emplace_back("GameData/shop/TestStages");
                   },
               .startsByHand = true}) {
        game.start();
        game.wait(1);
    }
    Driver game;
    const std::vector<StagedOfferUpdatedEvent>& updates = game.record<StagedOfferUpdatedEvent>();

    const IAPStagedOffer& offer() { return *Asset<IAPStagedOffer>("GameData/shop/TestStages"); }
    StagedOfferService& service() { return game.service<StagedOfferService>(); }
    int reminders() { return int(std::ranges::count(updates, true, &StagedOfferUpdatedEvent::StageChanged)); }
    int index() {
        const auto& records = game.account().IAPData->StagedOfferData->InProgress;
        return records.contains(7) ? records.at(7).StageIndex : -1;
    }
    void away(double days) {
        game.restart(TimeSpan::FromDays(days));
        game.backToLevel();
        game.wait(1);
    }
    bool isDiscounted() {
        return service().TryGetDiscounted(offer(), *service().TryGetActiveStage(offer())->AsProductStage()).has_value();
    }
};

std::string sale(const std::string& duration, const std::string& more = "") {
    return R"({"type": "ProductStage", "Product": "./products/RemoveAdsWeeklyHalfPrice", "NotificationFrequency": "P1D", )" +
           more + R"("Duration": ")" + duration + "\"}";
}
std::string pause(const std::string& duration) { return R"({"type": "BufferStage", "Duration": ")" + duration + "\"}"; }

TEST(StagedOffers, PausesPassWhileThePlayerIsAwayButSalesWaitForThem) {
    Staged staged(sale("P3D") + "," + pause("P1D") + "," + sale("P1D"));
    const struct {
        double daysAway;
        int index, reminders;
    } steps[] = {{0, 0, 1}, {1, 0, 1}, {9, 2, 2}, {0.9, 2, 2}, {0.2, -1, 2}, {1, -1, 2}};
    for (const auto& step : steps) {
        staged.away(step.daysAway);
        EXPECT_EQ(staged.index(), step.index) << step.daysAway;
        EXPECT_EQ(staged.reminders(), step.reminders) << step.daysAway;
    }
}

TEST(StagedOffers, AStageWithoutAProductIsLeftAndBuyingAnyOneEndsTheOffer) {
    Staged staged(R"({"type": "CohortProductStage", "Duration": "P9D", "NotificationFrequency": "P1D",
                      "SpecificProducts": [{"key": "GameData/backend/cohorts/BigSpender", "value": "GameData/shop/products/RemoveAdsWeeklyLastCall"}]},)" +
                  sale("P1D"));
    EXPECT_EQ(staged.index(), 1);
    EXPECT_EQ(staged.service().TryGetActiveStageProduct(ElementId(7))->name(), "RemoveAdsWeeklyHalfPrice");
    staged.game.service<LocalBilling>().OrderElsewhere("remove_ads_weekly_last_call");
    {
        const GameStateHold elsewhere(GameStateTypes::ChestOpening);
        staged.game.wait(1);
        EXPECT_EQ(staged.index(), 1) << "nothing moves outside the level";
    }
    staged.game.wait(1);
    EXPECT_EQ(staged.index(), -1);
    EXPECT_EQ(staged.game.account().IAPData->StagedOfferData->CompletedOffers.back(), ElementId(7));
}

TEST(StagedOffers, RemindsEachPeriodOrAtTheFirstVideoAfterIt) {
    for (const bool isByVideo : {false, true}) {
        Staged staged(
            sale("P9D", isByVideo ? R"("IsNotifiedOnAdWatched": true,)" : R"("IsNotifiedOnEachFrequency": true,)"));
        publish(AdWatchedUpdatedEvent());
        staged.game.wait(1);
        EXPECT_EQ(staged.reminders(), 1);
        staged.away(1);
        EXPECT_EQ(staged.reminders(), isByVideo ? 1 : 2);
        EXPECT_EQ(staged.isDiscounted(), !isByVideo);
        publish(AdWatchedUpdatedEvent());
        staged.game.wait(1);
        EXPECT_EQ(staged.reminders(), 2);
    }
}

TEST(StagedOffers, TheCooldownSaysWhichShowingsHaveTheDiscount) {
    for (const auto& [cooldown, expected] : {std::pair{0, "......."}, {1, "DDDDDDD"}, {3, "D..D..D"}}) {
        Staged staged(sale("P3D", R"("OfferDiscountCooldown": )" + std::to_string(cooldown) + ","));
        std::string shown;
        while (shown.size() < 7) {
            shown += staged.isDiscounted() ? 'D' : '.';
            shown.back() == 'D' ? staged.service().FlagDiscountAsSeen(staged.offer())
                                : staged.service().FlagNonDiscountAsSeen(staged.offer());
        }
        EXPECT_EQ(shown, expected);
    }
}

TEST(StagedOffers, BeginOnlyWhenTheirConditionsHold) {
    Staged staged(sale("P1D"), R"({"CheckLevel": true, "LevelComparator": "GreaterThan", "LevelValue": 2})");
    const std::pair<StageShowConditions, bool> cases[] = {
        {{.CheckLevel = true, .LevelComparator = Comparison::Equal, .LevelValue = 2}, true},
        {{.CheckLevel = true, .LevelComparator = Comparison::LessThan, .LevelValue = 2}, false},
        {{.CheckAdsWatched = true, .AdsWatchedComparator = Comparison::GreaterThan}, false},
        {{.CheckLTE = true, .IsLTE = true}, false},
        {{.CheckLTE = true, .LTEId = "Frost"}, false},
        {{.CheckLTE = true}, true},
        {{.CheckPurchasableAdType = true, .FlaggedRemoveAdsType = RemoveAdsIAPType::NonConsumable}, false}};
    for (const auto& [conditions, begins] : cases) {
        staged.game.account().IAPData->StagedOfferData->InProgress.clear();
        Asset<IAPStagedOffer>("GameData/shop/TestStages")->Conditions = conditions;
        EXPECT_EQ(staged.service().TryGetActiveStage(staged.offer()).has_value(), begins) << dump(conditions);
    }
}

TEST(StagedOffers, TheShippedOneSellsAtHalfPriceAndThenAtAThird) {
    for (const bool isBackendLost : {false, true}) {
        double delay = 0;
        Driver game({.level = 4, .save = meetsAdFreeOffers, .prepare = [&](Scope& program) {
                         program.get<LocalBackend>().Delay = delay;
                     }});
        game.wait(1);
        if (isBackendLost) {
            delay = 1e9;
            for (const char* error : {"there was no answer", "automatically login", "No user logged in"})
                game.expectError(error);
        }
        for (const auto& [days, price] : {std::pair{0., 0.f}, {1., 1.49f}, {3., 0.f}, {4., 0.99f}, {2., 0.f}}) {
            game.restart(TimeSpan::FromDays(days));
            auto& offers = game.service<StagedOfferService>();
            const IAPStagedOffer& offer = *Asset<StagedOfferSettings>("settings/shop/StagedOffers")->RemoveAdsOffer;
            offers.TryGetActiveStage(offer);
            const IAPData* product = offers.TryGetActiveStageProduct(offer);
            EXPECT_EQ(product ? product->IAPProduct->metaData.price : 0, price) << days;
        }
    }
}

TEST(StagedOffers, TheGameWithoutAdsComesByItselfAtMostEveryOtherDay) {
    for (const int level : {4, 6}) {  // level 6 also has its own offer to remove the ads
        Driver game({.level = level, .save = meetsAdFreeOffers});
        const auto& popups = game.record<UIShowRemoveAdsPopupEvent>();
        game.backToLevel();
        for (const auto& [hours, isMet] : {std::pair(25, true), {1, false}, {24, false}, {24, true}}) {
            const size_t before = popups.size();
            game.restart(TimeSpan::FromHours(hours));
            for (int times = 0; times < 2; ++times) {
                game.backToLevel();
                game.forgetNews();
                game.wait(20);
            }
            game.backToLevel();
            EXPECT_EQ(popups.size() - before, size_t(isMet)) << level << ": " << hours;
        }
    }
}

TEST(StagedOffers, ALevelsOfferIsPutOffByADiscountThatBeginsShortlyBefore) {
    Driver game({.level = 6, .save = [](AccountData& account) {
                     meetsAdFreeOffers(account);
                     account.AdsData->LastForcedPopupTime = DateTime::Of(2026, 3, 3, 11);  // 23 hours ago
                 }});
    const auto& popups = game.record<UIShowRemoveAdsPopupEvent>();
    for (const double hours : {24.1, 1.}) {
        game.backToLevel();
        game.pause(TimeSpan::FromHours(hours));
        game.backToLevel();
        game.forgetNews();
        game.wait(20);
        EXPECT_EQ(popups.size(), 1u) << hours;
    }
}

}  // namespace staged_offer
