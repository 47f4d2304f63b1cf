#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/time/TimeService.h"
#include "engine/canvas/label.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "offers.h"
#include "outside/billing/LocalBilling.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/OfferPopups.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "shop/web/XsollaService.h"
#include "support/ads.h"
#include "support/kill_at.h"
#include "ui/widgets/NotificationIcon.h"

namespace offer_flow {
using namespace TollmarkPanelIds;
using enum OfferTypes;
constexpr auto Gem = CurrencyTypes::Gem;

void play(Driver& game, double seconds) {
    const double usual = std::exchange(game.frameSeconds, 1);
    game.wait(seconds);
    game.frameSeconds = usual;
}

void comeBack(Driver& game, double hours) {
    game.restart(TimeSpan::FromHours(hours));
    game.wait(1);
}

TEST(OfferFlow, NobodyIsMetWithOne) {
    Driver game({.level = levelOfOffer("TeaParty"), .hasPlayed = false});
    publish(ForceOfferTriggerEvent{"TeaParty"});
    play(game, 310);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    game.playOn();
    game.pause(TimeSpan::FromHours(1));
    game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
    play(game, 310);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    game.playOn();
    game.waitFor(POPUP_Offer_Info);
}

TEST(OfferFlow, TheStarterPopsUpOnceGivesALastChanceAndIsBoughtOnce) {
    Driver game({.level = levelOfOffer("TeaParty")});
    const auto& claims = game.record<ClaimAnalyticEvent>();
    publish(ForceOfferTriggerEvent{"TeaParty"});
    play(game, 290);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    play(game, 15);
    game.picture("starter");
    EXPECT_EQ(game.text(POPUP_Offer_Info, "Banner/Time"), "2d 23h left");
    game.tap(POPUP_Offer_Info, "Later");
    EXPECT_EQ(claims.back().ClaimSource, "pnl_popup | TeaParty");
    EXPECT_EQ(claims.back().ClaimSourceParameters.find("PopUpEngagement")->asText(), "CLOSED");

    comeBack(game, 70);
    play(game, 310);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    game.pause(TimeSpan::FromHours(1));
    game.tap(POPUP_OFFLINE_EARNINGS, "Collect");
    game.waitFor(POPUP_Offer_Info);
    EXPECT_EQ(game.text(POPUP_Offer_Info, "Popup/Title"), "Last chance!");
    game.back();
    game.forgetNews();
    play(game, 310);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info)) << "the last chance comes once";

    const double gems = game.wallet(Gem);
    game.tap(HUD, "StarterOfferButton");
    game.tap(POPUP_Offer_Info, "Buy/Money");
    cancelAtStore(game);
    EXPECT_EQ(liveOffer(game, MainGameStartingOffer), "TeaParty");
    game.tap(POPUP_Offer_Info, "Buy/Money");
    payAtStore(game);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    EXPECT_EQ(claims.back().ClaimSourceParameters.find("PopUpEngagement")->asText(), "PURCHASED");
    game.backToLevel();
    EXPECT_FALSE(game.sees(HUD, "StarterOfferButton"));

    comeBack(game, 0);
    EXPECT_GE(game.wallet(Gem), gems + 400);
    EXPECT_EQ(liveOffer(game, MainGameStartingOffer), "");
}

TEST(OfferFlow, TheOneTimePopupAsksOnceMoreAndNeverComesBack) {
    Driver game({.level = levelOfOffer("SweetSurprise"), .save = hasSeenNoOffers});
    game.waitFor(POPUP_Offer_Info);
    game.tap(POPUP_Offer_Info, "Later");
    EXPECT_FALSE(game.sees(POPUP_Offer_Info, "Banner/Time"));
    game.tap(POPUP_Offer_Info, "Stay");
    game.tap(POPUP_Offer_Info, "Popup/Close");
    game.tap(POPUP_Offer_Info, "Leave");
    game.waitUntilGone(POPUP_Offer_Info);
    comeBack(game, 0);
    game.wait(9);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
}

TEST(OfferFlow, NoPopupComesBetweenTwoTouches) {
    Driver game({.level = levelOfOffer("SweetSurprise"), .save = hasSeenNoOffers});
    for (int touch = 0; touch < 5; ++touch) {
        game.tapScreen({540, 640});  // the ground
        game.wait(3);
        EXPECT_FALSE(game.shows(POPUP_Offer_Info)) << touch;
    }
    game.waitFor(POPUP_Offer_Info);
}

TEST(OfferFlow, AOneTimePopupThatNobodyHasAnsweredComesAgain) {
    Driver game({.level = levelOfOffer("SweetSurprise"), .save = hasSeenNoOffers});
    game.waitFor(POPUP_Offer_Info);
    game.pause(TimeSpan::FromMinutes(20));
    game.waitFor(POPUP_Offer_Info);
    game.close();
    game.start();
    game.waitFor(POPUP_Offer_Info);
    game.tap(POPUP_Offer_Info, "Later");
    game.tap(POPUP_Offer_Info, "Leave");
    comeBack(game, 0);
    game.wait(9);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
}

TEST(OfferFlow, AnOpenPopupClosesWhenItsTimeIsUpAndServesTheNextOffer) {
    Driver game({.level = 4});
    for (const char* id : {"TuckBox", "PrizeBooth"}) {
        offersOf(game).AddManualOffer(*OfferData::Find(id), true, 1);
        publish(UIShowOfferPopupEvent{id});
        play(game, 55);
        EXPECT_TRUE(game.shows(POPUP_Offer_Info));
        play(game, 8);
        EXPECT_FALSE(game.shows(POPUP_Offer_Info));
        EXPECT_EQ(liveOffer(game, WeeklyOffers), "");
    }
}

TEST(OfferFlow, NoneStartsOrEndsUnderAnOpenPopup) {
    Driver game({.level = 7, .date = chainDay()});
    game.tap(HUD, "ChainOfferButton");
    game.waitFor(POPUP_CHAIN_OFFERS);
    game.service<TimeService>().SkipClockOnly(72 * 3600);  // to the day on which the tiered offer starts
    game.wait(1);
    EXPECT_EQ(liveOffer(game, ChainOffer), "PicnicTrail");
    EXPECT_EQ(liveOffer(game, TieredOffer), "");
    game.back();
    game.wait(1);
    EXPECT_EQ(liveOffer(game, ChainOffer), "");
    EXPECT_EQ(liveOffer(game, TieredOffer), "PickACake");
}

TEST(OfferFlow, TheShopsTabCountsDownToTheFirstThatEnds) {
    Driver game({.level = levelOfOffer("LunchBreak")});
    // Otherwise the tab announces free chests and gems instead of the countdown.
    game.account().MainCampaignData->FreeChestData->StoredFreeChests = 0;
    game.account().StoreData->StoredFreeGems = 0;
    publish(OffersUpdatedEvent());
    const auto shown = [&] { return game.text(HUD, "Shop/Marks/Note"); };
    const std::string before = shown();
    play(game, 75);
    EXPECT_NE(shown(), before);
    EXPECT_EQ(shown(), offersOf(game).GetNextOfferExpires());
}

struct Chain : testing::TestWithParam<bool> {
    const PanelID popup = GetParam() ? POPUP_CHAIN_OFFERS_VERTICAL : POPUP_CHAIN_OFFERS;
    Driver game{{.level = 7, .date = GetParam() ? verticalChainDay() : chainDay()}};

    int front() { return offersOf(game).AllActiveOffers.Find(ChainOffer)->GetLatestOfferIndex().value(); }
    void tapStep(int slot, std::string_view button) {
        game.tap(popup, format("Slot{}/Step/Body/Buttons/{}", slot, button));
    }
    void seeRewards() {
        game.waitFor(POPUP_MULTIREWARDS);
        tapThroughRewards(game);
        game.waitUntil("the chain has moved", [&] { return !game.sees(popup, "Blocker"); });
    }
    void takeFree() {
        tapStep(1, "Buy/Other");
        seeRewards();
    }
    bool calls() { return game.find(HUD, "ChainOfferButton").getBelow<NotificationIcon>()->IsVisible(); }
};

TEST_P(Chain, IsWalkedToItsEndAndDoesNotComeBack) {
    const auto& unlocks = game.record<UIChainOfferLockAnimatesEvent>();
    game.tap(HUD, "ChainOfferButton");
    tapStep(2, "Buy/Other");
    EXPECT_TRUE(game.sees(popup, "ToolTip"));
    EXPECT_EQ(front(), 0);
    game.wait(2.2);
    EXPECT_FALSE(game.sees(popup, "ToolTip"));
    takeFree();
    EXPECT_TRUE(calls());
    game.picture("chain_unlocks");
    takeFree();
    EXPECT_FALSE(calls()) << "the next step costs gems";

    setGems(game, 100);
    const auto& shortfalls = game.record<UIShowNotEnoughGemsPopupEvent>();
    tapStep(1, "Buy/Other");
    ASSERT_EQ(shortfalls.size(), 1u);
    EXPECT_EQ(shortfalls[0].GemsNeeded, 50);
    EXPECT_EQ(shortfalls[0].PurchaseSource, "ChainOffer | 2 | Currency");
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");
    setGems(game, 160);
    tapStep(1, "Buy/Other");
    EXPECT_TRUE(game.sees(POPUP_PurchaseConfirmation, "Rewards/Second")) << "all that is bought";
    game.tap(POPUP_PurchaseConfirmation, "Close");
    tapStep(1, "Buy/Other");
    setGems(game, 149);
    game.tap(POPUP_PurchaseConfirmation, "Buy");
    game.tap(POPUP_NOT_ENOUGH_GEMS, "Close");
    EXPECT_EQ(front(), 2);
    setGems(game, 150);
    tapStep(1, "Buy/Other");
    game.tap(POPUP_PurchaseConfirmation, "Buy");
    EXPECT_LT(game.wallet(Gem), 150);
    seeRewards();

    comeBack(game, 1);
    game.tap(HUD, "ChainOfferButton");
    tapStep(2, "Video/Ready");
    EXPECT_EQ(front(), 3) << "a locked video plays nothing";
    takeFree();
    EXPECT_TRUE(game.sees(popup, "String2"));
    EXPECT_FALSE(game.sees(popup, "String3")) << "three steps are left";
    game.wait(1.1);  // new prices ignore taps for a moment
    game.tap(popup, "Slot1/Step/Body/Iced");
    watchAd(game);
    seeRewards();
    EXPECT_EQ(game.text(popup, "Discount/Amount"), GetParam() ? "200%" : "250%");
    tapStep(1, "Buy/Money");
    payAtStore(game);
    seeRewards();
    game.wait(1);
    game.picture("chain_last_step");
    takeFree();
    game.wait(0.3);
    game.picture("chain_done");
    EXPECT_FALSE(game.sees(popup, "Subtitle")) << "it says how to go on";
    EXPECT_GE(unlocks.size(), 4u);
    game.tap(popup, "Finish");
    game.waitUntilGone(popup);
    EXPECT_EQ(game.whatIsHeld(), "");
    comeBack(game, 1);
    EXPECT_FALSE(game.sees(HUD, "ChainOfferButton"));
}

TEST_P(Chain, BearsASecondMessageAndBeingClosedInTheMiddleOfAMove) {
    const auto& moves = game.record<UIChainOfferMovesToNewPositionEvent>();
    game.tap(HUD, "ChainOfferButton");
    OfferPopups::ShowOfferPopup(*offersOf(game).AllActiveOffers.Find(ChainOffer));
    tapStep(1, "Buy/Other");
    tapThroughRewards(game);
    ASSERT_TRUE(game.sees(popup, "Blocker"));
    game.back();
    game.wait(2);
    EXPECT_TRUE(moves.empty());
    EXPECT_EQ(game.whatIsHeld(), "");
    game.tap(HUD, "ChainOfferButton");
    takeFree();
    EXPECT_EQ(front(), 2);
}

// The chain promises "Take one treat to unlock the next!". So the free step after a paid one is part of the purchase.
TEST_P(Chain, GivesWhatAPaidStepHasUnlockedAtTheLatestWhenItEnds) {
    const auto offer = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
    while (offer()->GetNextOfferData()->OfferPurchaseType != OfferPurchaseTypes::IAP)
        offer()->IncrementOfferPurchased(front());
    const auto gift = offer()->SubOffer(front() + 1).AllRewards.at(0).RewardType;
    game.restart();

    game.tap(HUD, "ChainOfferButton");
    game.service<TimeService>().SkipClockOnly(
        (offer()->GetEndDate() - game.service<TimeService>().Now()).TotalSeconds() - 5);
    tapStep(1, "Buy/Money");
    game.wait(10);
    game.picture("chain_over");
    EXPECT_EQ(game.text(popup, "Banner/Time"), "Time’s up!");
    payAtStore(game);
    EXPECT_FALSE(game.canTap(popup, "Slot1/Step/Body/Buttons/Buy/Other"));
    tapThroughRewards(game);
    game.waitUntilGone(popup);
    game.kill();
    const auto& given = game.record<UIShowMultiRewardPopupEvent>();
    game.start(TimeSpan::FromDays(1));
    game.waitFor(POPUP_MULTIREWARDS);
    game.backToLevel();
    game.restart();
    game.wait(3);
    ASSERT_EQ(given.size(), 1u);
    EXPECT_EQ(given[0].AllResults.at(0)->RewardGiven->RewardType(), gift);

    game.restart(TimeSpan::FromDays(-2));  // as if the clock had been two days ahead
    game.wait(1);
    EXPECT_EQ(liveOffer(game, ChainOffer), "") << "nothing is left of it";
}

INSTANTIATE_TEST_SUITE_P(OfferFlow, Chain, testing::Bool(),
                         [](auto row) { return row.param ? "Vertical" : "Winding"; });

TEST(OfferFlow, OneTierIsBoughtAndTheOthersGo) {
    Driver game({.level = 7, .date = tiersDay()});
    const auto& transactions = game.record<TransactionAnalyticEvent>();
    const double gems = game.wallet(Gem);
    const SharedOffer tiers = offersOf(game).AllActiveOffers.Find(TieredOffer);
    game.tap(HUD, "TieredOfferButton");
    game.tap(POPUP_TIERED_OFFERS, "Medium/Rewards/Second/Info");
    game.tap(POPUP_CHEST_INFO, "Close");
    game.wait(1.1);  // new prices ignore taps for a moment
    game.tap(POPUP_TIERED_OFFERS, "Medium/Cake");
    const auto& dialog = game.service<MockPlatformDialog>();
    game.waitUntil("the dialog", [&] { return dialog.Shown(); });
    EXPECT_EQ(dialog.Shown()->child("Page/Subject")->get<Label>()->text(), "Medium cake\n<sprite name=banknote> 4.99");
    payAtStore(game);
    EXPECT_TRUE(game.shows(POPUP_TIERED_OFFERS));
    buy(game, {.Offer = tiers, .Index = 0});
    game.wait(0.5);
    ASSERT_FALSE(game.service<MockPlatformDialog>().Shown()) << "a second tier is not for sale";
    tapThroughRewards(game);
    game.waitUntilGone(POPUP_TIERED_OFFERS);
    EXPECT_GE(game.wallet(Gem), gems + 800);
    EXPECT_EQ(liveOffer(game, TieredOffer), "");

    const auto bought = std::ranges::find(transactions, TransactionClassificationTypes::FromOffers,
                                          &TransactionAnalyticEvent::TransactionClassification);
    ASSERT_NE(bought, transactions.end());
    EXPECT_EQ(bought->ProductParameters->source, "TieredOffer | 1 | IAP");
    EXPECT_EQ(bought->ProductParameters->sku, "offer_medium_cake");
    EXPECT_EQ(bought->ProductParameters->SubOfferID, "MediumCake");
}

static void payAndBeKilled(Driver& game, TimeSpan away = {}) {
    game.waitUntil("the dialog", [&] { return game.service<MockPlatformDialog>().Shown(); });
    game.service<MockPlatformDialog>().Press(LocalBilling::Pay);
    game.frame();
    game.kill();
    game.start(away);
    game.backToLevel();
}

TEST(OfferFlow, ATierThatWasPaidBeforeAKillCounts) {
    Driver game({.level = 7, .date = tiersDay()});
    const double gems = game.wallet(Gem);
    game.tap(HUD, "TieredOfferButton");
    game.tap(POPUP_TIERED_OFFERS, "Large/Buy/Money");
    payAndBeKilled(game);
    EXPECT_GE(game.wallet(Gem), gems + 2000);
    EXPECT_EQ(liveOffer(game, TieredOffer), "");
}

TEST(OfferFlow, AOneTimePopupThatWasPaidBeforeAKillDoesNotOfferItAgain) {
    Driver game({.level = 5, .save = hasSeenNoOffers});
    const double gems = game.wallet(Gem);
    game.waitFor(POPUP_Offer_Info);
    game.tap(POPUP_Offer_Info, "Buy/Money");
    payAndBeKilled(game);
    EXPECT_EQ(game.wallet(Gem), gems + 225);
    game.wait(9);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
    comeBack(game, 0);
    game.wait(9);
    EXPECT_FALSE(game.shows(POPUP_Offer_Info));
}

TEST(OfferFlow, OneWithACardThatIsSwitchedOffRestsUntilTheCardIsBack) {
    bool isCardOn = false;
    Driver game({.level = levelOfOffer("LunchBreak"),
                 .date = tiersDay(),
                 .content = {{"GameData/shop/offers/TuckBox.json", R"(
            {"type": "OfferData", "OfferType": "WeeklyOffers", "AllIAPData": ["./products/LunchBreakBundle"],
             "OfferTitle": "Offer_TuckBox"})"}},
                 .prepare = [&](Scope&) { Asset<CardData>("GameData/rewards/cards/PickCard")->Enabled = isCardOn; }});
    const auto live = [&] { return liveOffer(game, StageOffers) + " " + liveOffer(game, WeeklyOffers); };
    EXPECT_EQ(live(), " ");
    for (const bool isOn : {true, false, true}) {
        isCardOn = isOn;
        game.restart();
        EXPECT_EQ(live(), isOn ? "LunchBreak TuckBox" : " ");
    }
    for (const OfferTypes sold : {WeeklyOffers, StageOffers}) {
        const double gems = game.wallet(Gem);
        buy(game, {.Offer = offersOf(game).AllActiveOffers.Find(sold)});
        isCardOn = false;
        game.expectError("there is no card 'PickCard'");
        payAndBeKilled(game);
        EXPECT_EQ(game.wallet(Gem), gems + 450);
        isCardOn = true;
        game.restart();
        EXPECT_EQ(live(), sold == WeeklyOffers ? "LunchBreak " : " ") << "what was paid meanwhile counts";
    }
}

TEST(OfferFlow, OneThatOperatorsHaveEmptiedIsNotSold) {
    for (const bool isEmpty : {false, true}) {
        Driver game({.level = 12, .prepare = [&](Scope&) {
                         if (isEmpty) Asset<IAPData>("GameData/shop/offers/products/TuckBoxBundle")->AllRewards.clear();
                     }});
        if (isEmpty) game.expectError("'TuckBoxBundle' needs 1 to 4 rewards");
        EXPECT_EQ(liveOffer(game, WeeklyOffers), isEmpty ? "" : "TuckBox");
    }
}

TEST(OfferFlow, OneThatRestsEndsInTimeAndMakesRoomForTheNext) {
    Driver game({.level = levelOfOffer("GrandOpening"),
                 .date = tiersDay(),
                 .content = {{"GameData/shop/offers/TuckBox.json", R"(
            {"type": "OfferData", "OfferType": "WeeklyOffers", "AllIAPData": ["./products/GrandOpeningBundle"],
             "OfferTitle": "Offer_TuckBox"})"}},
                 .prepare = [](Scope&) { Asset<CardData>("GameData/rewards/cards/CakeCard")->Enabled = false; }});
    publish(ForceOfferTriggerEvent{"GrandOpening"});
    EXPECT_FALSE(offersOf(game).GetOfferInstance("GrandOpening"));
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "");
    game.service<TimeService>().SkipClockOnly(7 * 24 * 3600);
    game.wait(1);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "PrizeBooth");
    EXPECT_TRUE(game.account().MainCampaignData->CampaignOffersData->AllOffersToReset.contains("GrandOpening"))
        << "so it can come with another building";
}

TEST(OfferFlow, AKillInTheMiddleOfAStepLeavesAllOfItOrNothing) {
    for (const bool isFree : {true, false}) {
        SCOPED_TRACE(isFree ? "free" : "for gems");
        const int step = isFree ? 1 : 2;
        Driver game({.level = 7, .date = chainDay()});
        const KillAt<OfferPurchasedEvent> moment(game);
        const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
        for (int earlier = 0; earlier < step; ++earlier) chain()->IncrementOfferPurchased(earlier);
        setGems(game, 500);
        game.restart();
        const auto owned = [&] {
            return std::tuple(chain()->GetLatestOfferIndex(), game.wallet(Gem),
                              game.service<InventoryService>().CountOf(41010));
        };
        const auto before = owned();
        buy(game, {.Offer = chain(), .Index = step});
        if (!isFree) game.tap(POPUP_PurchaseConfirmation, "Buy");
        EXPECT_NE(owned(), before);
        moment.kill();
        game.start();
        EXPECT_EQ(owned(), before);
    }
}

TEST(OfferFlow, APurchaseThatAKillHasHeldUpCountsForTheOfferThatSoldIt) {
    for (const auto& [seller, other] : {std::pair(TieredOffer, WeeklyOffers), {WeeklyOffers, TieredOffer}}) {
        SCOPED_TRACE(enumName(seller));
        Driver game({.level = 7, .date = tiersDay(), .content = {{"GameData/shop/offers/TuckBox.json", R"(
            {"type": "OfferData", "OfferType": "WeeklyOffers", "AllIAPData": ["GameData/shop/offers/products/SmallCake"],
             "RequiredStage": 7, "OfferTitle": "Offer_TuckBox"})"}}});
        ASSERT_EQ(liveOffer(game, WeeklyOffers), "TuckBox");
        const std::string untouched = liveOffer(game, other);
        buy(game, {.Offer = offersOf(game).AllActiveOffers.Find(seller)});
        payAndBeKilled(game);
        EXPECT_EQ(liveOffer(game, seller), "");
        EXPECT_EQ(liveOffer(game, other), untouched);
    }
}

TEST(OfferFlow, AStepThatIsDeliveredAfterTheChainsEndStillUnlocksTheNext) {
    Driver game({.level = 7, .date = chainDay()});
    const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
    int paid = 0;
    while (chain()->GetNextOfferData()->OfferPurchaseType != OfferPurchaseTypes::IAP)
        chain()->IncrementOfferPurchased(paid++);
    game.restart();
    const auto gift = chain()->SubOffer(paid + 1).AllRewards.at(0).RewardType;
    buy(game, {.Offer = chain(), .Index = paid});
    const auto& shown = game.record<UIShowMultiRewardPopupEvent>();
    payAndBeKilled(game, TimeSpan::FromDays(10));
    game.waitUntil("the gift", [&] { return shown.size() == 2; });
    EXPECT_EQ(shown[1].AllResults.at(0)->RewardGiven->RewardType(), gift);
}

// During an event, the main campaign's offers are paused, including those from the calendar.
TEST(OfferFlow, APurchaseThatArrivesInAnEventCountsForItsOfferAtHome) {
    Driver game({.level = 7, .date = chainDay()});
    const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
    const int paid = 5, last = chain()->SubOfferCount() - 1;
    for (int step = 0; step < paid; ++step) chain()->IncrementOfferPurchased(step);
    game.service<LocalBilling>().Faults.ThrowsAfterPayment = true;
    game.expectError("broke off");
    buy(game, {.Offer = chain(), .Index = paid});
    payAtStore(game);
    game.backToLevel();
    enterEvent(game);
    game.backToLevel();
    EXPECT_FALSE(chain()) << "the calendar's offers stay at home";
    const auto& delivered = game.record<PurchaseDeliveredEvent>();
    game.service<LocalBilling>().Faults = {};
    game.waitUntil("the purchase has arrived", [&] { return !delivered.empty(); }, 120);
    game.backToLevel();
    leaveEvent(game);
    game.backToLevel();
    ASSERT_TRUE(chain());
    EXPECT_EQ(chain()->GetLatestOfferIndex(), paid + 1);
    EXPECT_GT(last, paid);
}

TEST(OfferFlow, OneThatExpiresUnderTheStoresPageIsDeliveredAndItsSuccessorStays) {
    Driver game({.level = 7, .date = DateTime::Of(2026, 3, 8, 23, 59, 30)});
    const double gems = game.wallet(Gem);
    const SharedOffer ending = offersOf(game).AllActiveOffers.Find(WeeklyOffers);
    buy(game, {.Offer = ending});
    play(game, 40);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "PrizeBooth");
    payAtStore(game);
    game.backToLevel();
    EXPECT_GE(game.wallet(Gem), gems + 750);
    EXPECT_EQ(liveOffer(game, WeeklyOffers), "PrizeBooth");
}

TEST(OfferFlow, AChainGoesOnWithWhatWasBoughtWhateverTheClockDoes) {
    const struct {
        const char* name;
        double there, back;  // the two clock changes, in hours
        bool restarts;       // whether the game is closed while the clock changes, or only minimised
    } cases[] = {
        {"ahead", 365 * 24, -365 * 24, true},
        {"ahead in a running game", 365 * 24, -365 * 24, false},
        {"behind", -14 * 24, 14 * 24, true},
        {"behind in a running game", -13, 13, false},
        {"behind, and back by less", -7 * 24, 7 * 24 - 4, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Driver game({.level = 7, .date = chainDay()});
        const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
        const std::string weekly = liveOffer(game, WeeklyOffers);
        buy(game, {.Offer = chain()});
        game.backToLevel();
        const auto turnClock = [&] {
            for (const double hours : {each.there, each.back}) {
                each.restarts ? game.restart(TimeSpan::FromHours(hours)) : game.pause(TimeSpan::FromHours(hours));
                game.backToLevel();
                game.wait(1);
            }
        };
        turnClock();
        ASSERT_TRUE(chain());
        EXPECT_EQ(chain()->GetLatestOfferIndex(), 1);
        EXPECT_EQ(liveOffer(game, WeeklyOffers), weekly);

        offersOf(game).RemoveOffer(chain());  // as if the last step had been bought
        turnClock();
        EXPECT_FALSE(chain()) << "its free steps would be taken again and again";
    }
}

TEST(OfferFlow, OneOfTheCampaignRunsOutOnlyByARightClock) {
    const struct {
        const char* name;
        struct Start {
            double hours;  // since the previous start
            bool isLive;
        } starts[3];
    } cases[] = {
        {"ahead", {{28 * 24, false}, {-28 * 24, true}, {25, false}}},
        {"ahead until it has run out", {{28 * 24, false}, {-27 * 24, false}, {1, false}}},
        {"behind", {{-28 * 24, true}, {28 * 24, true}, {25, false}}},
        {"right", {{23, true}, {2, false}, {1, false}}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        Driver game({.level = 7, .date = tiersDay()});  // the calendar has no chain offer on this day
        const auto chain = [&] { return offersOf(game).AllActiveOffers.Find(ChainOffer); };
        offersOf(game).AddManualOffer(*OfferData::Find("PicnicTrail"), true, 24 * 60);
        buy(game, {.Offer = chain()});
        game.backToLevel();
        for (const auto& start : each.starts) {
            game.restart(TimeSpan::FromHours(start.hours));
            game.backToLevel();
            ASSERT_EQ(bool(chain()), start.isLive) << start.hours;
            if (start.isLive) EXPECT_EQ(chain()->GetLatestOfferIndex(), 1) << "what was bought still counts";
        }
    }
}

TEST(OfferFlow, OneThatWasPaidStaysSoldOutAfterAClockThatWasAhead) {
    Driver game({.level = levelOfOffer("LunchBreak")});
    buy(game, {.Offer = offersOf(game).GetOfferInstance("LunchBreak")});
    payAndBeKilled(game, TimeSpan::FromDays(28));
    game.restart(TimeSpan::FromDays(-28));
    EXPECT_EQ(liveOffer(game, StageOffers), "");
}

TEST(OfferFlow, OneThatWasPaidStaysSoldOutEvenIfItHadComeAndGoneBefore) {
    Driver game({.level = 5});
    const auto lackGems = [&] {
        offersOf(game).TryTriggerNewGemBridgeOffer(*Asset<IAPData>("GameData/shop/products/GemsPinch"));
        return offersOf(game).AllActiveOffers.Find(GemBridging_1);
    };
    ASSERT_TRUE(lackGems());
    game.restart(TimeSpan::FromHours(80));
    ASSERT_EQ(liveOffer(game, GemBridging_1), "");
    buy(game, {.Offer = lackGems()});
    payAndBeKilled(game, TimeSpan::FromDays(28));
    game.restart(TimeSpan::FromDays(-28));  // as if the clock had been 28 days ahead
    EXPECT_EQ(liveOffer(game, GemBridging_1), "");
}

TEST(OfferFlow, AWebOrderCountsForTheOfferInWhichItWasMade) {
    for (const auto seller : {StageOffers, WeeklyOffers, SpecialOffers}) {
        SCOPED_TRACE(enumName(seller));
        Driver game({.level = 10,
                     .save = [](AccountData& account) { account.ScheduledOfferSaveData->WeeklyOfferIndex = 2; },
                     .content = {{"GameData/shop/offers/LunchBreak.json", R"({"type": "OfferData", "isXsollaIAP": true,
                         "OfferType": "StageOffers", "AllIAPData": ["GameData/shop/offers/products/ParcelPostBundle"], "IsTimed": true,
                         "ExpireInHours": 24, "OfferTitle": "Offer_LunchBreak"})"}}});
        publish(ForceOfferTriggerEvent{"LunchBreak"});
        // The third seller has no active offer, so its order is made from a shop card instead.
        if (const SharedOffer offer = offersOf(game).AllActiveOffers.Find(seller))
            buy(game, {.Offer = offer});
        else
            run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData("ParcelPostBundle"),
                                                          "pnl_store"));
        payAtStore(game);
        game.waitFor(POPUP_XSOLLAPURCHASE);
        game.kill();
        game.start();
        game.tap(POPUP_XSOLLAPURCHASE, "Claim");
        game.backToLevel();
        for (const auto each : {StageOffers, WeeklyOffers})
            EXPECT_EQ(liveOffer(game, each).empty(), each == seller) << enumName(each);
    }
}

TEST(OfferFlow, TheWebOfferIsBoughtOnceFromItsPopupOrFromItsRow) {
    for (const bool isFromRow : {false, true}) {
        SCOPED_TRACE(isFromRow);
        Driver game(
            {.level = 10, .save = [](AccountData& account) { account.ScheduledOfferSaveData->WeeklyOfferIndex = 2; }});
        openShop(game);
        if (!isFromRow) game.tap(HUD, "Offers/ParcelPost");  // on the row, not on its price
        isFromRow ? game.tap(HUD, "Offers/ParcelPost/Buy") : game.tap(POPUP_Offer_Info, "Buy/Money");
        payAtStore(game);
        game.tap(POPUP_XSOLLAPURCHASE, "Claim");
        game.waitFor(POPUP_MULTIREWARDS);
        EXPECT_FALSE(game.shows(POPUP_Offer_Info));
        EXPECT_EQ(liveOffer(game, WeeklyOffers), "");

        // A second web shop purchase in the same session must be delivered, too.
        game.backToLevel();
        run(game.service<XsollaService>().BuyOnXsolla(*game.service<IAPService>().FindIAPData("GemsCone"),
                                                      "pnl_store"));
        payAtStore(game);
        game.tap(POPUP_XSOLLAPURCHASE, "Claim");
        game.backToLevel();
    }
}

}  // namespace offer_flow
