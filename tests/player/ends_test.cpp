// Tests what happens when an event or another time-limited feature ends while the player is busy. Nothing may be lost
// or granted twice, and the player must be informed.
#include <gtest/gtest.h>

#include "ads/api/AdMessages.h"
#include "ads/api/AdsPanelIds.h"
#include "ads/api/VizeDozidMessages.h"
#include "ads/vizedozid/VizeDozidService.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/save/data/WorkforceData.h"
#include "core/time/TimeService.h"
#include "events/api/EventsPanelIds.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/DerizurodoruMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/launcher/BonusBoxController.h"
#include "level/obstacles/ObstacleFactory.h"
#include "minigames/mini_game_player.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/granting/Reward.h"
#include "rewards/granting/SerializedRewards.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/store_dialog.h"
#include "shop/ui/shopper.h"
#include "support/ads.h"

namespace ends_test {
using namespace TollmarkPanelIds;
using enum CurrencyTypes;

void leaveMinutes(Driver& game, double minutes) {
    game.account().ActiveLTEData->EndDate = game.now() + TimeSpan::FromMinutes(minutes);
}

void goToHomeCampaign(Driver& game) {
    for (int i = 0; i < 5 && game.service<ActiveCampaign>().IsEvent(); ++i) game.backToLevel(), game.wait(3);
    game.backToLevel();
}

void offerBox(Driver& game, BonusBoxRewardTypes kind, const char* reward) {
    game.service<BonusBoxController>().TriggerAdWatchReward(kind, {.Reward = Asset<Reward>(reward)}, {3, 1});
    game.waitFor(POPUP_BONUSBOX_ADWATCH);
}
void offerFilm(Driver& game) { offerBox(game, BonusBoxRewardTypes::AdWatch, "GameData/level/launcher/VideoGold"); }

int copiesAtHome(Driver& game) {
    int copies = 0;
    for (const auto& card : game.account().MainCampaignData->AllCardData->CardSaveDataList) copies += card->CardAmount;
    return copies;
}

struct Activity {
    const char* name;
    void (*begin)(Driver& game);   // called three minutes before the event ends
    void (*finish)(Driver& game);  // called after the event has ended
    double gems = 0;               // gems that the activity earns
    bool bringsPrizeHome = false;  // whether it also earns elixir and cards for the main campaign
};
constexpr auto board = [](Driver& game) { enterMiniGame(game, "minigames/boards/Board2"), waitForBoard(game); };
constexpr auto nothing = [](Driver&) {};
const Activity activities[] = {
    {"digging", nothing, nothing},
    {"digging where gems lie", [](Driver&) { publish(SpawnLevelCurrencyEvent{Gem, 5, {3, 0}}); }, nothing, 5},
    {"before a worker for gems",
     [](Driver& game) { offerBox(game, BonusBoxRewardTypes::GemPurchase, "GameData/level/launcher/GemWorker"); },
     [](Driver& game) { game.tap(POPUP_BONUSBOX_ADWATCH, "Gems"); }},
    {"in the bag", [](Driver& game) { game.tap(HUD, "Bag"); }, nothing},
    {"before a film", offerFilm,
     [](Driver& game) {
         const auto& films = game.record<OnAdStartedEvent>();
         game.tap(POPUP_BONUSBOX_ADWATCH, "Video");
         game.wait(1);
         EXPECT_TRUE(films.empty()) << "its prize would end with the event";
         EXPECT_EQ(game.text(POPUP_BONUSBOX_ADWATCH, "Video/Note"), "The event ends too soon for this!");
         game.picture("too_late_for_a_film");
     }},
    {"in a film",
     [](Driver& game) {
         offerFilm(game);
         game.tap(POPUP_BONUSBOX_ADWATCH, "Video");
     },
     [](Driver& game) {
         watchAd(game);
         game.wait(1);
         EXPECT_FALSE(game.sees(POPUP_BONUSBOX_ADWATCH, "Claim")) << "gold that ends with the event";
     },
     2, true},
    {"on the store's page",
     [](Driver& game) {
         openShop(game);
         game.tap(HUD, "Packs/GemsPinch");
         game.waitUntil("the page", [&] { return game.service<MockPlatformDialog>().Shown(); });
     },
     payAtStore, 100},
    {"in a mini-game", board, [](Driver& game) { pourAllAt(game, 0); }, 0, true},
    {"in a mini-game whose window is closed", board, [](Driver& game) { game.restart(); }, 0, true},
    {"in a mini-game that is killed", board, [](Driver& game) { game.kill(), game.start(); }, 0, true},
    {"in a minimised mini-game", board, [](Driver& game) { game.pause(TimeSpan::FromHours(1)), game.wait(60); }, 0,
     true},
};

TEST(TheEndOfAnEvent, TakesNothingFromWhoIsBusy) {
    for (const Activity& activity : activities) {
        SCOPED_TRACE(activity.name);
        Driver game(eventPlayer());
        enterEvent(game);
        game.backToLevel();
        game.grant(Flag, 2);
        game.grant(Gem, 5000);
        const int copies = copiesAtHome(game);
        const double gems = game.wallet(Gem), elixir = game.account().MainCampaignData->Currencies[Elixir];
        leaveMinutes(game, 3);
        publish(SaveGameEvent{.ForceSave = true});
        game.wait(1);
        activity.begin(game);
        game.service<TimeService>().SkipClockOnly(200);
        game.wait(1);
        activity.finish(game);
        goToHomeCampaign(game);
        EXPECT_EQ(game.service<LTEService>().Progress(), LTEProgress::Won);
        EXPECT_EQ(game.service<LTEService>().Flags(), 2);
        EXPECT_EQ(game.wallet(Gem), gems + activity.gems);
        const double prizeOfFirstFlag = 25;
        const int copiesOfSecondFlag = 5;
        const double more = game.wallet(Elixir) - elixir - prizeOfFirstFlag;
        EXPECT_EQ(more > 0, activity.bringsPrizeHome) << more;
        EXPECT_EQ(copiesAtHome(game) - copies > copiesOfSecondFlag, activity.bringsPrizeHome);
        const double paid = game.wallet(Elixir);
        game.restart();
        game.backToLevel();
        EXPECT_EQ(game.wallet(Elixir), paid) << "once";
    }
}

TEST(TheEndOfAnEvent, BringsHomeAMiniGamesCopiesOfACardThatAnUpdateHasRenamedMeanwhile) {
    Player player = eventPlayer();
    player.prepare = [](Scope&) { Asset<CardData>("GameData/rewards/cards/PickCard")->BackupCardIDs = {"Axe"}; };
    Driver game(player);
    enterEvent(game);
    leaveEvent(game);
    game.backToLevel();
    const int copies = copiesAtHome(game);
    ActiveLTEData& event = *game.account().ActiveLTEData;
    event.EndDate = event.LTECampaignData->LastSavedTime;
    event.LTECampaignData->CurrentLevelState->MissingRewardsFromMiniGame = {
        SerializeReward(RewardSpecificCard("Axe", 3))};
    game.restart();
    game.backToLevel();
    EXPECT_EQ(copiesAtHome(game), copies + 3);
}

TEST(TheEndOfAnEvent, IsKnownToPanelsThatWereOpenedLongBefore) {
    Player player = eventPlayer();
    player.level = 10;
    Driver game(player);
    enterEvent(game);
    game.backToLevel();
    game.tap(HUD, "VizeDozid");
    game.waitFor(POPUP_VIZEDOZID);
    leaveMinutes(game, 4);
    game.tap(POPUP_VIZEDOZID, "Buy");
    game.wait(1);
    EXPECT_FALSE(game.service<MockPlatformDialog>().Shown()) << "four hours for money, of which four minutes are left";
    game.backToLevel();

    leaveMinutes(game, 600);
    game.grant(Gem, 5000);
    const double gems = game.wallet(Gem);
    openShop(game);
    game.tap(HUD, "ElixirVial");
    game.waitFor(POPUP_ELIXIR_PURCHASE);
    leaveMinutes(game, 4);
    game.tap(POPUP_ELIXIR_PURCHASE, "Buy");
    game.waitUntilGone(POPUP_ELIXIR_PURCHASE);
    EXPECT_EQ(game.wallet(Gem), gems);
}

TEST(TheEndOfAnEvent, IsNotTheBeginningOfTheNext) {
    Driver game(eventPlayer(carouselOpens, 24));
    game.backToLevel();
    ASSERT_EQ(game.service<LTEService>().LTEState(), LTEStates::CanStart);
    const DateTime end = game.service<LTEService>().GetActiveLTECalendar().Times.HardEnd;
    game.service<TimeService>().SkipClockOnly((end - game.now()).TotalSeconds() + 0.1);
    game.service<LTECampaignSwitcher>().StartOrEnterLTE();
    EXPECT_FALSE(game.account().ActiveLTEData);
}

TEST(TheEndOfAnEvent, PromisesWhatIsWonByThenWhileItsCrewsLastWorkIsToBeCounted) {
    for (const int flags : {0, 1}) {
        Driver game(eventPlayer());
        enterEvent(game);
        leaveEvent(game);
        game.backToLevel();
        CampaignData& event = *game.account().ActiveLTEData->LTECampaignData;
        event.CurrentLevelState->WorkforceData->AddWorker(0, 0)->TargetPos = GridVector();
        event.Currencies[Flag] = flags;
        game.account().ActiveLTEData->EndDate = game.now();
        game.wait(2);
        ASSERT_EQ(game.service<LTEService>().Progress(), LTEProgress::ToSettle);
        EXPECT_EQ(game.text(HUD, "Tabs/Event"), flags ? "Collect" : "Over");
        EXPECT_EQ(game.sees(HUD, "Event/Marks/Claim"), flags > 0);
        event.Currencies[Flag] = 1;
        game.restart();
        game.backToLevel();
        game.wait(2);
        EXPECT_EQ(game.text(HUD, "Tabs/Event"), "Collect");
        EXPECT_TRUE(game.sees(HUD, "Event/Marks/Claim"));
    }
}

TEST(TheEndOfTheKingsTime, OnTheStoresPageUndressesNobodyForLong) {
    Driver game({.level = 10});
    game.backToLevel();
    publish(GrantVizeDozidEvent{.MinsToGrant = 1});
    game.tap(HUD, "VizeDozid");
    game.tap(POPUP_VIZEDOZID, "Buy");
    game.waitUntil("the page", [&] { return game.service<MockPlatformDialog>().Shown(); });
    game.service<TimeService>().SkipClockOnly(90);
    game.waitUntil("he leaves", [&] { return !game.service<VizeDozidService>().VizeDozidActive(); });
    const auto& dressings = game.record<OnVizeDozidVisualsUpdatedEvent>();
    payAtStore(game);
    game.backToLevel();
    game.wait(1);
    EXPECT_TRUE(game.service<VizeDozidService>().VizeDozidActive());
    EXPECT_GE(dressings.size(), 1u);
}

TEST(TheEndOfABlossom, ClosesItsPanel) {
    Driver game({.level = 12});
    game.backToLevel();
    const GridVector place = game.service<ObstacleFactory>().RemainingObstaclesByList().back()->IdPos();
    ASSERT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({place, TimeSpan::FromSeconds(20), {}}));
    publish(UIShowDerizUrodoruPopupEvent{place});
    game.waitFor(POPUP_DERIZURODORU_OBSTACLE);
    game.wait(5);
    EXPECT_TRUE(game.shows(POPUP_DERIZURODORU_OBSTACLE));
    game.wait(17);
    EXPECT_FALSE(game.shows(POPUP_DERIZURODORU_OBSTACLE));
}
}  // namespace ends_test
