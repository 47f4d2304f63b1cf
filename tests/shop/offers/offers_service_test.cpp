#include <gtest/gtest.h>

#include "backend/cohorting/CohortingService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/time/TimeService.h"
#include "core/unlocks/unlock_level.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/LevelGridState.h"
#include "offers.h"
#include "player/greedy_player.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/TimedOfferHelper.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/web/GlobalXsollaSettings.h"

namespace offers_service {
using enum OfferTypes;

// Moves the clock without simulating offline progress.
void moveClock(Driver& game, double hours) {
    game.service<TimeService>().SkipClockOnly(hours * 3600);
    game.frame();
    game.frame();  // a weekly offer ends in one update, and the next one starts in another
}

Asset<OfferData> offerNamed(std::string_view id) { return Asset<OfferData>(format("GameData/shop/offers/{}", id)); }
Asset<CohortProfile> cohortNamed(std::string_view name) {
    return Asset<CohortProfile>(format("GameData/backend/cohorts/{}", name));
}
CampaignOffersSaveData& savedOffers(const Driver& game) { return *game.account().MainCampaignData->CampaignOffersData; }

TEST(Offers, NoneComesBeforeTheyAreUnlocked) {
    Driver game({.level = levelWith(SystemUnlockingTypes::OffersSystem) - 1});
    std::vector<std::string> triggered;
    offersOf(game).AddManualOffer(*offerNamed("TuckBox"), true, 60);
    game.service<TimedOfferHelper>().CheckToTriggerTimedOffers({{48, {}, offerNamed("TuckBox")}}, 60, triggered);
    EXPECT_FALSE(offersOf(game).HasOffersInShop());
    EXPECT_TRUE(triggered.empty());
}

TEST(Offers, OneOfALevelsStartLastsADayAndNeverComesAgain) {
    Driver game({.level = levelOfOffer("LunchBreak")});
    game.restart(TimeSpan::FromHours(22.5));
    EXPECT_EQ(liveOffer(game, StageOffers), "LunchBreak");
    EXPECT_EQ(offersOf(game).GetNextOfferExpires(), "1h 29m");
    game.restart(TimeSpan::FromHours(2));
    EXPECT_EQ(liveOffer(game, StageOffers), "");
    game.restart(TimeSpan::FromDays(30));
    EXPECT_EQ(liveOffer(game, StageOffers), "");
}

TEST(Offers, OneComesWithItsGate) {
    Driver game({.level = levelOfOffer("GatePicnic")});
    publish(ForceOfferTriggerEvent{"LunchBreak"});  // as if left over from the previous level
    GreedyPlayer player(game);
    while (game.service<LevelGridState>().TotalGatesOpened() == 0) {
        ASSERT_EQ(liveOffer(game, SpecialOffers), "");
        ASSERT_LT(game.time(), 1200);
        player.act();
    }
    EXPECT_EQ(liveOffer(game, SpecialOffers), "GatePicnic");
    EXPECT_EQ(liveOffer(game, StageOffers), "LunchBreak");
}

TEST(Offers, OneComesWithItsBuildingAndAgainAWeekAfterItHasExpired) {
    Driver game({.level = 8});
    const auto comesWith = [&](std::string_view id) {
        const auto& buildings = game.service<IncomeGeneratorFactory>();
        for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
            if (buildings[i].BuildingDataID() == id) publish(ActivationFromUiEvent{buildings[i].IdPos()});
        }
        return liveOffer(game, StageOffers) == "GrandOpening";
    };
    EXPECT_FALSE(comesWith("Fudge"));
    EXPECT_TRUE(comesWith("Caramel"));
    // The clock is 30 days ahead for one start.
    for (const int days : {30, -30}) game.restart(TimeSpan::FromDays(days));
    EXPECT_EQ(liveOffer(game, StageOffers), "GrandOpening");
    moveClock(game, 25);
    moveClock(game, 167);
    EXPECT_FALSE(comesWith("Caramel"));
    moveClock(game, 2);
    EXPECT_TRUE(comesWith("Caramel"));
}

TEST(Offers, ABridgeWaitsForItsCooldownAndThenComesAgain) {
    Driver game({.level = levelWith(SystemUnlockingTypes::OffersSystem)});
    const IAPData &pinch = *Asset<IAPData>("GameData/shop/products/GemsPinch"),
                  &cone = *Asset<IAPData>("GameData/shop/products/GemsCone");
    const auto comes = [&](const IAPData& pack) {
        offersOf(game).TryTriggerNewGemBridgeOffer(pack);
        return offersOf(game).TryGetActiveGemOffer(pack);
    };
    const SharedOffer first = comes(pinch);
    ASSERT_TRUE(first);
    EXPECT_EQ(comes(pinch), first);
    moveClock(game, 3);
    EXPECT_FALSE(comes(pinch));
    EXPECT_EQ(comes(cone)->OfferID(), "BridgeCone");
    moveClock(game, 69.1);
    EXPECT_TRUE(comes(pinch));
}

TEST(Offers, TakeThePlaceThatWasFreedLastAndReplaceTheirType) {
    Driver game({.level = levelWith(SystemUnlockingTypes::OffersSystem)});
    OffersService& offers = offersOf(game);
    const auto add = [&](const char* id) { offers.AddManualOffer(*offerNamed(id), true, 60); };
    const auto order = [&] {
        std::string ids;
        for (const SharedOffer& offer : offers.AllActiveOffers) ids += offer->OfferID() + " ";
        return ids;
    };
    for (const char* id : {"TeaParty", "TuckBox", "PicnicTrail", "PickACake", "PrizeBooth", "TuckBox"}) add(id);
    EXPECT_EQ(order(), "TeaParty PrizeBooth PicnicTrail PickACake ") << "what was replaced is used up";
    offers.RemoveOffer(offers.GetOfferInstance("TeaParty"));
    offers.RemoveOfferByIDAndAllowToReactivate("PicnicTrail", ChainOffer);
    add("LunchBreak");
    add("PicnicTrail");
    EXPECT_EQ(order(), "PicnicTrail PrizeBooth LunchBreak PickACake ");
}

TEST(Offers, AOneTimePopupThatWaitsIsNotQueuedAgain) {
    Driver game({.level = levelWith(SystemUnlockingTypes::OffersSystem)});
    const auto& popups = game.record<UIShowOfferPopupEvent>();
    publish(ForceOfferTriggerEvent{"SweetSurprise"});
    publish(ForceOfferTriggerEvent{"SweetSurprise"});
    game.waitFor(TollmarkPanelIds::POPUP_Offer_Info);
    game.back();
    game.wait(3);
    EXPECT_EQ(popups.size(), 1u);
}

TEST(Offers, LinkedOnesAreUsedUpTogetherAndLostOnesLeaveTheSave) {
    Driver game({.level = levelOfOffer("LunchBreak"),
                 .save =
                     [](AccountData& account) {
                         account.MainCampaignData->CampaignOffersData->AllActiveCampaignOffers.emplace_back(
                             OfferSaveData{.OfferID = "NoLongerSold"});
                     },
                 .prepare = [](Scope&) { offerNamed("LunchBreak")->LinkedOffers = {{"TuckBox"}}; }});
    EXPECT_EQ(savedOffers(game).AllActiveCampaignOffers.size(), 1u);
    for (const bool isUsed : {true, false}) {
        isUsed ? moveClock(game, 25) : game.restart(TimeSpan::FromHours(-25));  // as if the clock had been ahead
        offersOf(game).AddManualOffer(*offerNamed("TuckBox"), true, 60);
        for (const char* id : {"LunchBreak", "TuckBox"}) EXPECT_EQ(!offersOf(game).GetOfferInstance(id), isUsed) << id;
    }
}

TEST(Offers, OnesThatWereReplacedOrWithdrawnUnderAWrongClockStayAway) {
    Driver game({.level = levelOfOffer("LunchBreak")});
    offersOf(game).AddManualOffer(*OfferData::Find("PetTreats"), true, 600);
    game.restart(TimeSpan::FromDays(30));
    publish(ForceOfferTriggerEvent{"GrandOpening"});  // replaces LunchBreak, which has the same type
    offersOf(game).RemoveOfferByIDAndAllowToReactivate("PetTreats", BoneRaceOffer);  // as when its race ends
    game.restart(TimeSpan::FromDays(-30));
    EXPECT_EQ(liveOffer(game, StageOffers), "GrandOpening");
    EXPECT_EQ(liveOffer(game, BoneRaceOffer), "");
}

TEST(Offers, CohortsChooseTheFirstListThatFits) {
    Game game;
    const auto buyers = cohortNamed("Buyers"), veteran = cohortNamed("Veteran");
    const auto a = offerNamed("TuckBox"), b = offerNamed("PrizeBooth"), c = offerNamed("TeaParty");
    const Asset<IAPData> pack("GameData/shop/products/GemsPinch");
    OfferSettings settings;
    settings.StageOffers = {a};
    settings.TargetedOffers = {{{}, {c}}, {{buyers}, {b}}, {{buyers, veteran}, {c, a}}};
    settings.StartingOffers = {{{}, {a}}, {{buyers}, {c}}};
    settings.GemBridgeOffers = {{pack, 1, GemBridging_1, {{{buyers}, {b}}, {{}, {a}}, {{veteran}, {c}}}}};
    const struct {
        OfferCohorts cohorts;
        OfferList all, bridge;
    } cases[] = {{{}, {a}, {a}}, {{veteran}, {c, a}, {a}}, {{veteran, buyers}, {b, c}, {b}}};
    for (const auto& row : cases) {
        EXPECT_EQ(settings.GetAllOffers(row.cohorts), row.all) << row.cohorts.size();
        EXPECT_EQ(settings.GetNewGemBridgeOffer(*pack, row.cohorts), row.bridge) << row.cohorts.size();
    }
}

TEST(OfferCalendar, PassesOverTheWebShopsWeekWhileThatIsClosed) {
    Driver game({.level = 10, .date = DateTime::Of(2024, 1, 1, 12)});
    Asset<GlobalXsollaSettings>("settings/shop/WebShop")->IsActive = false;
    for (const char* offer : {"TuckBox", "PrizeBooth", "MidnightFeast"}) {
        EXPECT_EQ(liveOffer(game, WeeklyOffers), offer);
        moveClock(game, 7 * 24);
    }
    // As if the offer had been active when the web shop closed.
    offersOf(game).AddManualOffer(*OfferData::Find("ParcelPost"), true, 60);
    publish(UIShowOfferPopupEvent{"ParcelPost"});
    game.waitFor(TollmarkPanelIds::POPUP_Offer_Info);
    EXPECT_EQ(game.text(TollmarkPanelIds::POPUP_Offer_Info, "Buy"), IAPService::NO_PRICE);
}

TEST(OfferCalendar, EachDayOfTwentyYearsHasItsOffers) {
    Driver game({.level = 10, .date = DateTime::Of(2024, 1, 1, 12)});
    size_t weeks = 0;
    for (int day = 0; day < 20 * 365;) {
        SCOPED_TRACE(day);
        const int weekday = day % 7;
        const char* chain = weekday < 1 || weekday > 3 ? "" : day % 14 < 7 ? "PicnicTrail" : "LanternWalk";
        ASSERT_EQ(liveOffer(game, WeeklyOffers), weeklyOffers()[weeks % weeklyOffers().size()].name());
        ASSERT_EQ(liveOffer(game, ChainOffer), chain);
        ASSERT_EQ(liveOffer(game, TieredOffer), weekday >= 4 ? "PickACake" : "");
        const int step = day < 30 ? 1 : 373;
        weeks += (day + step) / 7 != day / 7;
        day += step;
        moveClock(game, step * 24);
    }
}

TEST(OfferCalendar, ASlotThatWasBoughtStaysEmptyUntilTheNext) {
    Driver game({.level = 7, .save = [](AccountData& account) {
                     // This index is from an older, longer rotation.
                     account.ScheduledOfferSaveData->WeeklyOfferIndex = 10 * int(weeklyOffers().size()) + 1;
                 }});
    ASSERT_EQ(liveOffer(game, WeeklyOffers), "PrizeBooth");
    game.grant(CurrencyTypes::Gem, 300);
    buy(game, {.Offer = offersOf(game).GetOfferInstance("PrizeBooth")});
    game.tap(TollmarkPanelIds::POPUP_PurchaseConfirmation, "Buy");
    game.backToLevel();
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "");
    game.restart(TimeSpan::FromDays(2));
    game.wait(1);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "");
    game.restart(TimeSpan::FromDays(3));
    game.wait(1);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "MidnightFeast") << "the web offer needs a later level";
}

TEST(OfferCalendar, AnOfferLastsLongerWhenItsSlotIsLengthened) {
    const struct {
        const char* before;
        int slotHours, hoursAway;
        bool hasEnded;
    } cases[] = {{"it runs", 72, 1, false}, {"it has ended", 72, 63, true}, {"its slot was shortened", 12, 3, true}};
    for (const auto& row : cases) {
        SCOPED_TRACE(row.before);
        int hours = 72;
        Driver game({.level = 7, .date = chainDay(), .prepare = [&](Scope&) {
                         auto& slots = Asset<GlobalOfferSettings>("settings/shop/GlobalOffers")->AllScheduledOffers;
                         slots[1].duration = hours;
                     }});
        const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
        buy(game, {.Offer = chain()});
        game.backToLevel();
        hours = row.slotHours;
        game.restart(TimeSpan::FromHours(row.hoursAway));
        game.wait(1);
        EXPECT_EQ(!chain(), row.hasEnded);
        hours = 96;
        game.restart(TimeSpan::FromHours(64 - row.hoursAway));
        game.wait(1);
        ASSERT_TRUE(chain());
        EXPECT_EQ(chain()->GetLatestOfferIndex(), 1);

        offersOf(game).RemoveOffer(chain());  // as if the last step had been bought
        for (const int changed : {12, 120}) {
            hours = changed;
            game.restart(TimeSpan::FromHours(1));
            game.wait(1);
            EXPECT_FALSE(chain()) << "what is sold out does not come back";
        }
    }
}

TEST(OfferCalendar, WhoChangesCohortsKeepsABegunChainAndGetsTheirOwnNextTime) {
    bool isChanged = false;
    const auto giveEveryoneAnotherChain = [&](Scope&) {
        if (!isChanged) return;
        offerNamed("LanternWalk")->OfferVisualTypes = OfferVisualTypes::NormalChain;
        auto& variants = Asset<GlobalOfferSettings>("settings/shop/GlobalOffers")->CohortedScheduleOffersList;
        CohortedScheduleOffers own = variants[0];
        own.profiles = {cohortNamed("Everyone")};
        own.AvailableScheduledOffers[0].Offer = offerNamed("LanternWalk");
        own.DefaultWeeklyRotatingOffers.clear();
        variants.push_back(own);
    };
    Driver game({.level = 7, .date = chainDay(), .prepare = giveEveryoneAnotherChain});
    isChanged = true;
    game.restart(TimeSpan::FromHours(1));
    game.wait(1);
    EXPECT_EQ(liveOffer(game, ChainOffer), "PicnicTrail");
    game.restart(TimeSpan::FromDays(14));
    game.wait(1);
    EXPECT_EQ(liveOffer(game, ChainOffer), "LanternWalk");
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "") << "their rotation is empty";
}

TEST(TimedOffers, TheLatestThatIsDueLastsUntilTheNextOrTheEnd) {
    Driver game({.level = levelWith(SystemUnlockingTypes::OffersSystem)});
    TimedOfferHelper& helper = game.service<TimedOfferHelper>();
    const std::vector<TimedOfferData> timed{
        {48, {}, offerNamed("TuckBox")},
        {30, {cohortNamed("Everyone"), cohortNamed("Buyers")}, offerNamed("ParcelPost")},
        {24, {cohortNamed("Everyone")}, offerNamed("PrizeBooth")},
        {6, {}, offerNamed("BridgeJar")}};  // BridgeJar lasts two hours at most
    using Ids = std::vector<std::string>;
    const struct {
        float hoursLeft;
        Ids before, after;
        float minutes;  // until the last offer in `after` expires; 0 if it did not start
    } cases[] = {{49, {}, {}, 0},
                 {30, {}, {"TuckBox"}, 360},
                 {20, {"TuckBox"}, {"TuckBox", "PrizeBooth"}, 840},
                 {1.5f, {"TuckBox", "PrizeBooth"}, {"TuckBox", "PrizeBooth", "BridgeJar"}, 80},
                 {0.01f, {"TuckBox", "PrizeBooth"}, {"TuckBox", "PrizeBooth", "BridgeJar"}, 0},
                 {5, {}, {"TuckBox", "PrizeBooth", "BridgeJar"}, 120}};
    Ids triggered;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.hoursLeft);
        helper.ResetTimedOffers(timed);
        triggered = row.before;
        helper.CheckToTriggerTimedOffers(timed, row.hoursLeft * 3600, triggered);
        EXPECT_EQ(triggered, row.after);
        const SharedOffer offer = row.after.empty() ? nullptr : offersOf(game).GetOfferInstance(row.after.back());
        EXPECT_EQ(offer ? offer->GetMinsToExpire() : 0, row.minutes);
        EXPECT_EQ(bool(offer), row.minutes > 0);
    }
    // Offers that were skipped do not start later in the same race, but they can start in the next one.
    for (int call = 0; call < 3; ++call) helper.CheckToTriggerTimedOffers(timed, 5 * 3600, triggered);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "");
    helper.ResetTimedOffers(timed);
    triggered.clear();
    helper.CheckToTriggerTimedOffers(timed, 40 * 3600, triggered);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "TuckBox");
}

}  // namespace offers_service
