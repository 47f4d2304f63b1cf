#include <gtest/gtest.h>

#include <utility>

#include "account/api/AccountPanelIds.h"
#include "ads/watching/TollmarkAdsService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "core/types/StatTypes.h"
#include "level/api/ActivationMessages.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/api/AllGiftedRewardData.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/TreatBoxMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/PurchaseMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "support/driver.h"
#include "ui/api/PanelMessages.h"
#include "ui/api/PopupMessages.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelService.h"

using TollmarkPanelIds::POPUP_ERROR, TollmarkPanelIds::POPUP_EXIT;

TEST(PopupHolds, AreTakenOnceAndGivenBack) {
    Driver game({.content = {{"panels/Popups/Exit.json", R"({"use": "PopupScreen", "components": {"UIPanel_Popup":
        {"gameState": "CoopRace", "blocksTouches": true, "publishesClosed": true}}})"}}});
    auto& panels = game.service<UIPanelService>();
    const auto state = [&] { return game.service<GameStateService>().CurrentGameState(); };
    const auto& closed = game.record<UIPopupPanelClosedEvent>();
    game.backToLevel();
    for (int i = 0; i < 2; ++i) panels.LoadPanel(POPUP_EXIT)->ShowPopup();
    EXPECT_EQ(state(), GameStateTypes::CoopRace);

    panels.Hide(POPUP_EXIT);
    EXPECT_EQ(state(), GameStateTypes::MainGameplay);
    EXPECT_FALSE(InputService::CanTap()) << "it is still in sight";
    panels.Show(POPUP_EXIT);
    game.waitFor(POPUP_EXIT);
    game.back();
    game.waitUntilGone(POPUP_EXIT);
    EXPECT_EQ(game.whatIsHeld(), "");
    EXPECT_EQ(closed.size(), 2u);
}

TEST(PopupHolds, StayWithAPopupThatIsAskedForAsItCloses) {
    bool once = true;
    Driver game({.content = {{"panels/Popups/Exit.json", R"({"use": "PopupScreen", "components": {"UIPanel_Popup":
        {"gameState": "CoopRace", "publishesClosed": true}}})"}}});
    auto& panels = game.service<UIPanelService>();
    game.backToLevel();
    panels.Show(POPUP_EXIT);
    channel<UIPopupPanelClosedEvent>->add({Life::always(), [&](const UIPopupPanelClosedEvent&) {
                                               if (std::exchange(once, false)) panels.Show(POPUP_EXIT);
                                           }});
    panels.Hide(POPUP_EXIT);
    game.waitFor(POPUP_EXIT);
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::CoopRace);
}

TEST(PanelOpenTriggers, EachFindsItsPanel) {
    Driver game;
    for (const PanelOpenTrigger* trigger : PanelOpenTrigger::All())
        EXPECT_NO_THROW(trigger->Load(game.service<UIPanelService>())) << trigger->ClassName;
}

TEST(PanelOpenTriggers, APanelOfAnotherClassIsAnError) {
    Driver game({.content = {{"panels/Popups/Error.json", R"({"components": {"UIPanel": {}}})"}}});
    game.expectError("Panel Popups/Error is not of type ErrorPopup");
    publish(UIShowErrorPopupEvent());
    EXPECT_FALSE(game.shows(POPUP_ERROR));
}

TEST(PanelOpenTriggers, AMessageDoesNotTouchWhatIsOnTheScreen) {
    constexpr PanelID popup = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS;
    Driver game;
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
    game.waitFor(popup);
    publish(UIShowUnclaimedRewardsPopupEvent{.HasCoopRaceActive = true});
    EXPECT_TRUE(game.sees(popup, "Popup/Rewards"));
    EXPECT_FALSE(game.sees(popup, "Popup/Race"));
    game.tap(popup, "Close");
    game.waitFor(popup);
    EXPECT_FALSE(game.sees(popup, "Popup/Rewards"));
    EXPECT_TRUE(game.sees(popup, "Popup/Race"));

    int notAsked = 0;
    publish(UIShowDerizurodoruExpiredPopupEvent{.OnNotAsked = {Life::always(), [&notAsked] { ++notAsked; }}});
    EXPECT_EQ(notAsked, 0);
    publish(UIShowInfoPopupEvent{.JubbleBoneRaceInfoGroup = true});
    EXPECT_EQ(notAsked, 1) << "another popup has taken its place";
    game.backToLevel();
}

// Two treat boxes are opened behind another popup. Both are granted immediately, but their popups appear one after the
// other.
TEST(PanelOpenTriggers, WhatIsGrantedDoesNotWaitForItsPopup) {
    constexpr PanelID first = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, box = TollmarkPanelIds::POPUP_TREATBOX;
    using enum ObstacleRewardTypes;
    Driver game({.level = 4});
    const auto& grants = game.record<GrantTreatBoxEvent>();
    const auto given = [&] {
        std::string text;
        for (const auto& each : grants) text += format("{}{} ", enumName(each.StatType), each.Upgrade ? "+" : "");
        return text;
    };
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
    game.waitFor(first);
    for (const ObstacleRewardTypes type : {TreatBoxA, TreatBoxC})
        publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = type});
    EXPECT_EQ(given(), "TreatBoxA TreatBoxC ");
    EXPECT_FALSE(game.shows(box));

    game.tap(first, "Close");
    game.waitFor(box);
    const std::string name = game.text(box, "Scene/Name");
    game.tap(box, "Claim");
    game.service<TollmarkAdsService>().SetRemovedAds(true);
    game.waitFor(box);
    EXPECT_NE(game.text(box, "Scene/Name"), name);
    EXPECT_EQ(given(), "TreatBoxA TreatBoxC TreatBoxC+ ") << "who has removed the ads meanwhile gets the better box";
    game.backToLevel();
}

// Closing the top popup opens the next one in the queue. A popup that is still open below keeps its contents, even if
// it has another request in the queue.
TEST(PanelOpenTriggers, OneWithNothingToShowLetsTheNextOneComeAtOnce) {
    constexpr PanelID below = TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS, box = TollmarkPanelIds::POPUP_TREATBOX;
    Driver game({.level = 4});
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
    publish(UIShowInfoPopupEvent{.JubbleBoneRaceInfoGroup = true});
    game.waitFor(TollmarkPanelIds::POPUP_LTE_INFO);
    publish(UIShowUnclaimedRewardsPopupEvent{.HasCoopRaceActive = true});
    publish(UIShowSubscriptionRewardsEvent());  // opens no popup, because no rewards are due
    publish(UIShowTreatBoxRewardPopupEvent{.TreatBoxStatTypes = ObstacleRewardTypes::TreatBoxA});
    game.service<UIPanelService>().Hide(TollmarkPanelIds::POPUP_LTE_INFO);
    EXPECT_TRUE(game.shows(box));
    EXPECT_TRUE(game.sees(below, "Popup/Rewards"));
    game.tap(box, "Claim");
    game.tap(below, "Close");
    game.waitFor(below);
    EXPECT_TRUE(game.sees(below, "Popup/Race"));
    game.backToLevel();
}

TEST(PanelOpenTriggers, WhatThePlayerMustSeeComesAgainAfterItWasDropped) {
    using namespace TollmarkPanelIds;
    Driver game({.level = 12});
    game.backToLevel();
    game.service<TollmarkPlayfabService>().GiftedRewardData = AllGiftedRewardData{"True", "Gift_Welcome", {}};
    const auto expect = [&game](PanelID popup, const auto& message) {
        publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
        publish(message);
        publish(UIShowInfoPopupEvent{.JubbleBoneRaceInfoGroup = true});
        game.tap(POPUP_LTE_INFO, "Continue");
        EXPECT_FALSE(game.shows(popup)) << popup.ToString();
        game.tap(POPUP_UNCLAIMEDREWARDS, "Close");
        game.waitFor(popup);
        game.tap(popup, "Claim");
        game.backToLevel();
    };
    expect(POPUP_GIFTING, UIShowGiftingPopupEvent());
    expect(MAGICWUMBLES_BACKFILLPOPUP, UIShowMetaWumbleBackFillPopupEvent());
    expect(POPUP_XSOLLAPURCHASE, UIShowXsollaPurchasePopupEvent());
}
