#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "app/api/GameModeMessages.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/CampaignSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/UISaveData.h"
#include "core/time/TimeService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/ILTEFlagTotals.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/api/LeaderboardMessages.h"
#include "events/battlepass/pass_player.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/event_player.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "events/race_player.h"
#include "hud/HUD.h"
#include "hud/api/HudMessages.h"
#include "hud/api/HudPanelIds.h"
#include "hud/api/IHudWidget.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/derizurodorus/blossom_player.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/ui/floating_views.h"
#include "localisation/LocManager.h"
#include "player/greedy_player.h"
#include "rewards/api/CardPopupMessages.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/ObstacleRewardSettings.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/offers.h"
#include "support/whole_saves.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/api/PopupMessages.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

using enum CurrencyTypes;
using TollmarkPanelIds::POPUP_ENDLEVEL_ACTIVATE, TollmarkPanelIds::POPUP_FACTORY_ACTIVATE,
    TollmarkPanelIds::POPUP_LTE_EARLY_ENTRY, TollmarkPanelIds::POPUP_LTE_FORCEEXIT, TollmarkPanelIds::POPUP_LTE_REWARDS,
    TollmarkPanelIds::POPUP_MULTIREWARDS, TollmarkPanelIds::POPUP_OFFLINE_EARNINGS;

namespace {
constexpr PanelID eventHud = TollmarkPanelIds::HUD;

LTEService& eventsOf(const Driver& game) { return game.service<LTEService>(); }
double homeElixir(const Driver& game) { return game.account().MainCampaignData->Currencies[Elixir]; }
bool badgeCalls(const Driver& game) { return game.sees(eventHud, "Event/Marks/Badge/Call"); }
SceneObject& itemOf(const Driver& game, PanelID panel, std::string_view list, int index) {
    return game.find(panel, list).get<PooledItems>()->At(index);
}

int litFlags(const Driver& game) {
    int lit = 0;
    for (const char* row : {"FlagLights/Rows/First", "FlagLights/Rows/Second"}) {
        const PooledItems& lights = *game.find(eventHud, row).get<PooledItems>();
        for (int i = 0; i < lights.Count(); ++i) lit += lights.At(i).child("On")->active();
    }
    return lit;
}
}  // namespace

TEST(EventFlow, FromEarlyEntryToThePrizeAndAgainTwelveDaysLater) {
    Driver game(eventPlayer());
    const auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    const auto& claims = game.record<LTERewardsClaimedEvent>();
    const auto& exits = game.record<UIShowForceExitPopupEvent>();
    const auto& partnersToldOfEnd = game.record<LTEClaimedAnalyticEvent>();
    const std::string homeLevel = game.account().MainCampaignData->CurrentMainLevelId;
    game.wait(1.5);
    EXPECT_TRUE(badgeCalls(game));
    openEventTab(game);
    game.tap(eventHud, "Early/Info");
    game.tap(POPUP_LTE_EARLY_ENTRY, "Go");
    game.waitUntilGone(POPUP_LTE_EARLY_ENTRY);
    EXPECT_FALSE(game.account().ActiveLTEData);
    for (const char* way : {"Preview/Rewards/More", "Preview/Rewards/Elixir", "Preview/Rewards/Chest"}) {
        game.tap(eventHud, way);
        game.waitFor(POPUP_LTE_REWARDS);
        EXPECT_EQ(game.text(POPUP_LTE_REWARDS, "Popup/Time"), "Lasts 3d");
        game.back();
        game.waitUntilGone(POPUP_LTE_REWARDS);
    }

    // Enter the event and dig.
    game.tap(eventHud, "Preview/Start");
    const DateTime start = game.now();
    waitForCampaign(game, true);
    ActiveLTEData* record = eventsOf(game).GetActiveLTESaveData();
    EXPECT_NEAR((record->EndDate - start).TotalHours(), 72, 0.01);
    EXPECT_EQ(game.account().RollingStartData->HardStartDate, carouselOpens + TimeSpan::FromHours(18));
    EXPECT_EQ(game.service<ActiveCampaign>().Id(), "Carousel");
    EXPECT_EQ(game.text(eventHud, "Buttons/Leaderboard"), "-");
    record->LeaderboardProfileIndex = 2;
    GreedyPlayer player(game);
    while (game.wallet(Flag) < 2 || game.wallet(Trophy) == 0) {
        player.act();
        ASSERT_LT(game.time(), 600) << player.inVain;
    }
    game.wait(3);
    game.picture("digging");
    const int flags = int(game.wallet(Flag));
    EXPECT_EQ(litFlags(game), flags);
    EXPECT_EQ(game.text(eventHud, "InEvent/Flags"), format("{}/24", flags));
    EXPECT_NE(game.text(eventHud, "Buttons/Leaderboard"), "-");

    // Go home. The rewards for the flags are paid there, and only once.
    const size_t before = presented.size();
    const double elixir = homeElixir(game);
    leaveEvent(game);
    ASSERT_EQ(presented.size(), before + 1);
    EXPECT_EQ(std::ssize(presented.back().AllResults), flags);
    EXPECT_EQ(presented.back().FlagCounterStart, 1);
    EXPECT_EQ(homeElixir(game), elixir + 25);
    game.kill();
    game.start();
    game.backToLevel();
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent()) << "who went home is at home";
    EXPECT_EQ(presented.size(), before + 2) << "shown once more, as the kill has hidden it";
    EXPECT_EQ(std::ssize(presented.back().AllResults), flags) << "with its cards";
    EXPECT_EQ(homeElixir(game), elixir + 25);
    EXPECT_EQ(game.account().MainCampaignData->CurrentMainLevelId, homeLevel);

    // Enter again, restart the game, and stay until the event ends.
    enterEvent(game);
    EXPECT_EQ(game.wallet(Flag), flags);
    game.grant(Trophy, 680 - game.wallet(Trophy));
    game.restart(TimeSpan::FromHours(5));
    EXPECT_TRUE(game.service<ActiveCampaign>().IsEvent());
    EXPECT_EQ(game.service<CampaignProgress>().CurrentMainLevelIndex(), 5);
    const double homeGold = game.account().MainCampaignData->CurrentLevelState->Currencies[Gold];
    skipTo(game, start + TimeSpan::FromHours(72) - TimeSpan::FromSeconds(10));
    game.getTo(POPUP_LTE_FORCEEXIT);
    game.backToLevel();
    EXPECT_EQ(exits.size(), 1u);
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
    EXPECT_GT(game.wallet(Gold), homeGold) << "the time away is worked off";

    // Against these opponents, 680 trophies are only enough for the fourth bracket. Against those of the first profile,
    // they would be enough for first place.
    game.wait(1.5);
    EXPECT_TRUE(game.sees(eventHud, "Event/Marks/Claim"));
    openEventTab(game);
    SceneObject& row = itemOf(game, eventHud, "Claim/Tabs/Leaderboard/Content", 3);
    ASSERT_TRUE(row.child("Player")->active());
    const std::string shownPlace = row.child("Player")->child("Place")->get<Label>()->text();
    const double elixirBefore = homeElixir(game);
    const auto& chestsOpened = game.record<GrantCardsEvent>();
    game.tap(eventHud, "Claim/Finish");
    ASSERT_EQ(claims.size(), 1u);
    EXPECT_EQ(partnersToldOfEnd.size(), 1u);
    EXPECT_EQ(chestsOpened.size(), 1u);
    EXPECT_EQ(shownPlace, format("Final place: {}", claims[0].LeaderboardPlacmeent));
    EXPECT_GE(homeElixir(game), elixirBefore + 1200);
    EXPECT_LT(homeElixir(game), elixirBefore + 1700);
    game.waitFor(POPUP_MULTIREWARDS);
    game.wait(1);
    EXPECT_EQ(game.text(POPUP_MULTIREWARDS, "LeaderboardResult/Place"),
              format("{}th place", claims[0].LeaderboardPlacmeent));
    const double paid = homeElixir(game);
    game.kill();
    game.start();
    EXPECT_FALSE(game.account().ActiveLTEData);
    EXPECT_EQ(homeElixir(game), paid);
    EXPECT_EQ(eventsOf(game).GetActiveLTECalendar().LTEID, "Sorbet") << "the carousel is still open, but for others";
    game.wait(1.5);
    EXPECT_FALSE(badgeCalls(game));

    game.restart(carouselOpens + TimeSpan::FromDays(13) - game.now());
    enterEvent(game);
    EXPECT_EQ(eventsOf(game).GetActiveLTESaveData()->StartDate, carouselOpens + TimeSpan::FromHours(12 * 24 + 18));
    EXPECT_EQ(game.wallet(Flag) + game.wallet(Trophy), 0);
    game.grant(Flag, 1);
    leaveEvent(game);
    EXPECT_EQ(homeElixir(game), paid + 25);
}

TEST(EventFlow, ALevelIsLeftOnlyWithAllItsFlagsOfWhichSomeMayLieOnTheGround) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    openAllCheckpoints(game);
    digToNextGate(game);
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    game.lookAt(gate.ToVec3XZ());
    SceneObject& marker = viewOverGate(game, gate, "Marker");
    const auto& flags = game.service<ILTEFlagTotals>();
    const int needed = flags.GetTotalFlagInLevel() + flags.GetTotalFlagsInPreviousLevels();
    const auto lie = [&](double amount) {
        const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        publish(SpawnLevelCurrencyEvent{.CurrencyType = Flag, .Amount = amount, .Pos = cell.value()});
        game.frame();
    };
    game.grant(Flag, needed - 2 - game.wallet(Flag));
    lie(1);
    EXPECT_FALSE(game.service<GateController>().CanOpenGate(gate));
    tapView(game, marker, "ComingSoon");
    game.wait(0.2);
    game.picture("flags_missing");
    EXPECT_FALSE(game.shows(POPUP_ENDLEVEL_ACTIVATE)) << "the sign only trembles";
    lie(1);
    tapView(game, marker, "Ready");
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    EXPECT_TRUE(game.sees(POPUP_ENDLEVEL_ACTIVATE, "Activate"));
    EXPECT_EQ(game.wallet(Flag), needed);

    // A game update may put a flag where the player has already dug. The gate must not wait for it.
    LevelState& level = *game.account().ActiveLTEData->LTECampaignData->CurrentLevelState;
    for (const ObstacleInstance* each : game.service<ObstacleFactory>().RemainingObstaclesByList()) {
        if (each->RewardType == ObstacleRewardTypes::Flag)
            level.ObstacleSetData->DestroyedObstacles.push_back(each->IdPos());
    }
    game.grant(Flag, -1);
    game.restart();
    game.backToLevel();
    EXPECT_TRUE(game.service<GateController>().CanOpenGate(gate));
}

TEST(EventFlow, TheLastGateOfItsLastLevelSendsThePlayerHome) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    CampaignData& campaign = *game.account().ActiveLTEData->LTECampaignData;
    campaign.CurrentMainLevelId = "Carousel3";
    campaign.StartNewLevelState();
    publish(LoadMiningGameEvent());
    game.wait(1);
    game.backToLevel();
    openAllCheckpoints(game);
    digToNextGate(game);
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    game.lookAt(gate.ToVec3XZ());
    game.picture("last_gate");
    SceneObject& sign = *viewOverGate(game, gate, "Marker").child("ComingSoon");
    EXPECT_TRUE(sign.activeInHierarchy());
    const Label& text = *sign.child("Text")->get<Label>();
    EXPECT_TRUE(text.text().starts_with("Find all flags first: 0/24")) << text.text();
    game.grant(Flag, 24);
    EXPECT_EQ(text.text(), "You made it! Your rewards wait at home.");
    game.picture("last_gate_done");

    auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    leaveEvent(game);
    ASSERT_EQ(presented.size(), 1u);
    EXPECT_EQ(presented[0].AllResults.size(), 2u) << "nobody wants to tap through 24 prizes";
    EXPECT_EQ(presented[0].FlagCounterStart, 23) << "and the last one is the event's own card";
}

// Chests hold more for each building and gate that the player has opened in the event, across all its levels.
TEST(EventFlow, RewardsGrowWithItsLevelsNotItsVisitsAndAGiftWaitsAtHome) {
    Driver game(eventPlayer());
    enterEvent(game);
    auto& progress = game.service<CampaignProgress>();
    const LevelLayout& first = *game.service<ConfigService>().GetDynamicConfig<LevelLayoutSet>()->levels.at(0);
    const int growth = int(first.IncomeGenerators.size() + first.Gates.size());
    const int atTheBeginning = progress.CurrentRewardProgressionLevel();
    game.backToLevel();
    const GridVector building = game.service<IncomeGeneratorFactory>().GetUnlockablePositions().at(0);
    game.service<ObstacleFactory>().DestroyObstacle(building);
    game.wait(0.5);
    publish(UIShowFactoryActivatePopupEvent{building});
    game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
    game.backToLevel();
    EXPECT_EQ(progress.CurrentRewardProgressionLevel(), atTheBeginning + 1);

    const auto& gifts = game.record<UIShowGiftingPopupEvent>();
    game.service<TollmarkPlayfabService>().GiftedRewardData.emplace();
    progress.MarkCurrentLevelCompleted();
    for (int visit = 0; visit < 2; ++visit) {
        publish(LoadMiningGameEvent());
        game.wait(1);
        game.backToLevel();
        EXPECT_EQ(progress.CurrentRewardProgressionLevel(), atTheBeginning + growth);
    }
    EXPECT_TRUE(gifts.empty());
    leaveEvent(game);
    EXPECT_EQ(gifts.size(), 1u) << "a gift waits at home";
}

TEST(EventFlow, APlainObstaclesChestIsOfTheStageThatItsListNames) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const LevelLayout& level = *game.service<ConfigService>().GetDynamicConfig<LevelLayoutSet>()->levels.at(0);
    level.BasicObstacleRewardListSettings->BasicRewardList = {
        {.RewardType = RewardTypes::Chest, .ChestRewardType = ChestTypes::Iron, .Scale = 7}};
    const auto& chests = game.record<SpawnLevelChestEvent>();
    auto& obstacles = game.service<ObstacleFactory>();
    const auto plain = std::ranges::find_if(obstacles.RemainingObstaclesByList(), &ObstacleInstance::IsBasic);
    obstacles.DestroyObstacle((*plain)->IdPos());
    game.wait(0.5);
    ASSERT_EQ(chests.size(), 1u);
    EXPECT_EQ(chests[0].ProgressionLevel, 7);
}

TEST(EventFlow, WhatALevelPaysWhileItIsLeftStaysInItsCampaign) {
    Driver game(eventPlayer());
    const double elixir = homeElixir(game);
    game.service<LTECampaignSwitcher>().StartOrEnterLTE();
    game.grant(Elixir, 7);
    waitForCampaign(game, true);
    EXPECT_EQ(game.wallet(Elixir), 0);
    game.service<LTECampaignSwitcher>().ExitLTE();
    game.grant(Elixir, 100);
    waitForCampaign(game, false);
    EXPECT_EQ(game.wallet(Elixir), elixir + 7);
}

TEST(EventFlow, OnlyAFlagOrTwoTrophiesLeaveSomethingToClaim) {
    Driver game(eventPlayer());
    const auto& exits = game.record<UIShowForceExitPopupEvent>();
    enterEvent(game);
    game.grant(Trophy, 1);
    skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(40));
    game.backToLevel();
    game.tap(eventHud, "Bag");
    game.wait(40);
    EXPECT_TRUE(exits.empty()) << "not over a popup";
    EXPECT_EQ(eventsOf(game).Progress(), LTEProgress::Over);
    publish(StartedFTUEEvent{FTUESectionId::OnNewGameStart});
    game.tap(TollmarkPanelIds::POPUP_INVENTORY_USE, "Close");
    game.wait(1);
    EXPECT_TRUE(exits.empty()) << "nor under a lesson";
    publish(CompletedFTUEEvent{FTUESectionId::OnNewGameStart});
    game.wait(1);
    EXPECT_EQ(exits.size(), 1u);
    game.backToLevel();
    EXPECT_FALSE(game.account().ActiveLTEData);

    game.restart(sorbetOpens + TimeSpan::FromHours(1) - game.now());
    enterEvent(game);
    game.grant(Trophy, 2);
    skipTo(game, game.now() + TimeSpan::FromDays(40));  // far beyond the dates that the calendar has generated
    game.backToLevel();
    EXPECT_EQ(exits.size(), 1u) << "who was away comes home";
    game.restart(TimeSpan::FromDays(365));
    EXPECT_EQ(eventsOf(game).LTEState(), LTEStates::Claim);
    game.service<LTERewardPayout>().EndEvent();
    EXPECT_NE(eventsOf(game).LTEState(), LTEStates::NoMoreEvents);
}

static void enterLastMinute(Driver& game) {
    enterEvent(game);
    game.grant(Gem, 500);
    skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(60));
    game.backToLevel();
}

TEST(EventFlow, OnceItIsOverNothingIsSoldInIt) {
    Driver game(eventPlayer());
    enterLastMinute(game);
    const double gems = game.wallet(Gem);
    game.tap(eventHud, "Bag");
    game.tap(TollmarkPanelIds::POPUP_INVENTORY_USE, "Use");
    game.waitFor(TollmarkPanelIds::POPUP_NOT_ENOUGH_CONSUMABLES);
    game.wait(60);
    ASSERT_FALSE(game.shows(POPUP_LTE_FORCEEXIT));
    game.tap(TollmarkPanelIds::POPUP_NOT_ENOUGH_CONSUMABLES, "Buy");
    game.waitFor(POPUP_LTE_FORCEEXIT);
    EXPECT_EQ(game.wallet(Gem), gems);
    EXPECT_EQ(game.topPanel(), POPUP_LTE_FORCEEXIT);
}

TEST(EventFlow, OnceItIsOverNoTimeSkipIsSpentInIt) {
    constexpr int tenMinutes = 41010;
    Driver game(eventPlayer());
    enterLastMinute(game);
    game.service<InventoryService>().GrantItems(tenMinutes, 5);
    game.tap(eventHud, "Bag");
    game.waitFor(TollmarkPanelIds::POPUP_INVENTORY_USE);
    game.wait(60);
    game.tap(TollmarkPanelIds::POPUP_INVENTORY_USE, "Use");
    game.waitFor(POPUP_LTE_FORCEEXIT);
    EXPECT_EQ(game.service<InventoryService>().CountOf(tenMinutes), 5);
}

// An income boost ends with the event, so no ad is offered for it in the event's last 15 minutes.
TEST(EventFlow, NoVideoIsOfferedForABoostThatEndsWithItAtOnce) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    game.account().ActiveLTEData->EndDate = game.now() + TimeSpan::FromMinutes(30);
    game.wait(2);
    EXPECT_TRUE(game.sees(TollmarkPanelIds::HUD, "IncomeBoost"));
    game.account().ActiveLTEData->EndDate = game.now() + TimeSpan::FromMinutes(14);
    game.wait(2);
    EXPECT_FALSE(game.sees(TollmarkPanelIds::HUD, "IncomeBoost"));
}

TEST(EventFlow, ShortlyBeforeItsEndNoBlossomIsWateredInItButItsObstacleCanBeDug) {
    constexpr PanelID wilted = TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED;
    for (const int secondsOfBlossom : {20, 80}) {
        SCOPED_TRACE(secondsOfBlossom);
        Driver game(eventPlayer());
        enterLastMinute(game);
        const double gems = game.wallet(Gem);
        const auto& obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
        const auto canWilt = [&](const ObstacleInstance* each) {
            return each->IsBasic() && !game.service<IGridStateInfoProvider>().IsGridPositionAccessible(each->IdPos());
        };
        const GridVector place = (*std::ranges::find_if(obstacles, canWilt))->IdPos();
        const TimeSpan time = TimeSpan::FromSeconds(secondsOfBlossom);
        ASSERT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({place, time, {}}));
        if (secondsOfBlossom < 60) {
            game.wait(secondsOfBlossom + 1);
            tapBlossom(game, place);  // this close to the event's end, the popup does not open automatically
            game.wait(1);
            EXPECT_FALSE(game.shows(wilted));
            EXPECT_TRUE(game.service<ObstacleFactory>().TryGetAtPosition(place)->IsTargetable());
            game.wait(60);
        } else {
            game.pause(TimeSpan::FromSeconds(90));
        }
        game.waitFor(POPUP_LTE_FORCEEXIT);
        EXPECT_EQ(game.wallet(Gem), gems);
    }
}

TEST(EventFlow, WhatLiesInItsQuarryWhenTheTimeIsUpBelongsToThePlayer) {
    enum { AtHome, AtItsPage, InsideAndMinimised, InsideAndClosed, KilledBeforeItWasSeen };
    for (const int place : {AtHome, AtItsPage, InsideAndMinimised, InsideAndClosed, KilledBeforeItWasSeen}) {
        SCOPED_TRACE(place);
        Driver game(eventPlayer());
        enterEvent(game);
        game.backToLevel();
        const auto& paid = game.record<UIShowMultiRewardPopupEvent>();
        passOf(game).SaveData().ClaimedRewardsStr = "1";
        game.grant(CurrencyTypes::BattlePassPoints, 85);  // 15 points short of the next tier
        const auto points = [&] { return game.wallet(CurrencyTypes::BattlePassPoints); };
        const double pointsBefore = points();
        for (const auto& [currency, amount] :
             {std::pair{Flag, 1}, {Flag, 1}, {Trophy, 43}, {Gem, 700}, {CurrencyTypes::BattlePassPoints, 15}}) {
            const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
            publish(SpawnLevelCurrencyEvent{.CurrencyType = currency, .Amount = double(amount), .Pos = cell.value()});
        }
        const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        publish(SpawnLevelChestEvent{ChestTypes::Golden, cell.value()});
        const auto& sweets = game.service<ObstacleFactory>().RemainingObstaclesByList();
        const auto reached = std::ranges::find_if(sweets, [&](const ObstacleInstance* each) {
            return each->IsBasic() && game.service<IGridStateInfoProvider>().IsGridPositionAccessible(each->IdPos());
        });
        ASSERT_TRUE(
            game.service<DerizurodoruService>().TrySpawnBlossom({(*reached)->IdPos(), TimeSpan::FromHours(1), {}}));
        game.wait(1);
        if (place <= AtItsPage) leaveEvent(game);
        const double gems = game.wallet(Gem);
        const DateTime end = game.account().ActiveLTEData->EndDate;
        const TimeSpan rest = end - game.now() + TimeSpan::FromMinutes(1);
        if (place == AtItsPage) {
            skipTo(game, end - TimeSpan::FromSeconds(20));
            openEventTab(game);
            game.waitFor(POPUP_MULTIREWARDS);
        } else {
            place >= InsideAndClosed ? game.restart(rest) : game.pause(rest);
        }
        if (place == KilledBeforeItWasSeen) {
            game.waitFor(POPUP_MULTIREWARDS);
            game.kill();
            game.start();
        }
        game.wait(1.5);
        game.backToLevel();
        EXPECT_EQ(eventsOf(game).LTEState(), LTEStates::Claim);
        EXPECT_EQ(eventsOf(game).Flags(), 2);
        EXPECT_EQ(eventsOf(game).Trophies(), 43);
        EXPECT_EQ(game.wallet(Gem), gems + 700 + 10 + 6) << "ten were in the chest, and six grew in the blossom";
        EXPECT_EQ(points(), pointsBefore + 15);
        EXPECT_TRUE(game.sees(eventHud, "BattlePass/Unlocked/Badge/Call"));
        game.service<LTERewardPayout>().EndEvent();
        EXPECT_EQ(std::ranges::count(paid, 1, &UIShowMultiRewardPopupEvent::FlagCounterStart), 1) << "two prizes";
        EXPECT_EQ(std::ranges::count(paid, "gift", &UIShowMultiRewardPopupEvent::SourceIcon),
                  1 + (place == KilledBeforeItWasSeen))
            << "gems of the event";
    }
}

TEST(EventFlow, ItsListOfPrizesClosesWhenTheTimeIsUp) {
    for (const bool isAtHome : {false, true}) {
        Driver game(eventPlayer());
        enterEvent(game);
        game.grant(Trophy, isAtHome ? 40 : 0);
        if (isAtHome) leaveEvent(game);
        skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(10));
        game.backToLevel();
        if (isAtHome) openEventTab(game);
        game.tap(eventHud, isAtHome ? "Preview/Rewards/More" : "Buttons/Leaderboard");
        game.wait(3);
        EXPECT_TRUE(game.shows(POPUP_LTE_REWARDS));
        game.waitUntilGone(POPUP_LTE_REWARDS);
        game.wait(isAtHome ? 10 : 1);
        EXPECT_TRUE(isAtHome ? game.sees(eventHud, "Claim/Finish") : game.shows(POPUP_LTE_FORCEEXIT));
    }
}

TEST(EventFlow, NobodyIsAskedToStayOnceItsTimeIsUp) {
    Driver game(eventPlayer());
    enterEvent(game);
    skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(10));
    openEventTab(game);
    EXPECT_TRUE(game.sees(eventHud, "Exit/Stay"));
    game.waitFor(POPUP_LTE_FORCEEXIT);
}

TEST(EventFlow, OnlyTheFirstOneExplainsFlagsHoweverItIsLeft) {
    for (const bool isClockAhead : {false, true}) {
        SCOPED_TRACE(isClockAhead);
        Driver game(eventPlayer(isClockAhead ? sorbetOpens : carouselOpens));
        const auto& pages = game.record<UIShowInfoPopupEvent>();
        const auto pagesAfterALesson = [&] {
            game.backToLevel();
            publish(CompletedFTUEEvent{FTUESectionId::LTE_Exit});
            game.forgetNews();
            game.wait(1);
            return pages.size();
        };
        enterEvent(game);
        EXPECT_EQ(pagesAfterALesson(), 1u);
        if (isClockAhead) {  // once the clock is corrected, the event's start is in the future
            game.backToLevel();
            game.pause(carouselOpens + TimeSpan::FromHours(1) - game.now());
            waitForCampaign(game, false);
        } else {  // the game is closed right after the event has ended
            skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(10));
            game.getTo(POPUP_LTE_FORCEEXIT);
            game.restart(sorbetOpens + TimeSpan::FromHours(1) - game.now());
        }
        enterEvent(game);
        EXPECT_EQ(pagesAfterALesson(), 1u);
    }
}

TEST(EventFlow, WhoComesBackAfterItsEndIsGreetedAtHome) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const auto& greetings = game.record<UIShowOfflineEarningsPopupEvent>();
    skipTo(game, game.account().ActiveLTEData->EndDate + TimeSpan::FromHours(1));
    game.waitFor(POPUP_OFFLINE_EARNINGS);
    EXPECT_EQ(greetings.size(), 1u);
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
}

TEST(EventFlow, WhoComesHomeAfterAMomentIsNotGreetedAgain) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    game.wait(90);
    leaveEvent(game);
    game.wait(3);
    EXPECT_FALSE(game.shows(POPUP_OFFLINE_EARNINGS));
}

TEST(EventFlow, TheNextOnesPictureIsWholeAfterAPrize) {
    Driver game(eventPlayer());
    finishEvent(game, 3, 0);
    openEventTab(game);
    game.tap(eventHud, "Claim/Finish");
    game.waitFor(POPUP_MULTIREWARDS);
    game.wait(1);
    tapThroughRewards(game);
    game.wait(1);
    const CharacterImage& pet = *game.find(eventHud, "Prize/Alive").get<CharacterImage>();
    ASSERT_TRUE(pet.Rig());
    EXPECT_TRUE(pet.Rig()->CurrentWorkerVisuals()->object().active());
}

TEST(EventFlow, AFlagThatFallsWhenTheTimeIsUpStillLeadsToThePrize) {
    Driver game(eventPlayer());
    enterEvent(game);
    skipTo(game, game.account().ActiveLTEData->EndDate - TimeSpan::FromSeconds(5));
    game.waitUntil("its time is up", [&] { return game.now() >= game.account().ActiveLTEData->EndDate; });
    game.grant(Flag, 1);
    game.backToLevel();
    EXPECT_EQ(eventsOf(game).LTEState(), LTEStates::Claim);
}

TEST(EventFlow, APlayerIsLedOutOfAnEventThatIsLockedOrGone) {
    bool isLocked = false, isGone = false;
    Player player = eventPlayer();
    player.prepare = [&](Scope&) {
        for (const char* campaign : {"settings/events/lte/EventUnlocks", "settings/core/Unlocks"}) {
            auto& locked = Asset<SystemUnlockingSettings>(campaign)->AllSystemsForcedLocked;
            if (isLocked) locked.push_back(SystemUnlockingTypes::LTE);
        }
        if (isGone) Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->AllCalendarData.clear();
    };
    Driver game(player);
    enterEvent(game);
    isLocked = true;
    game.restart();
    EXPECT_EQ(eventsOf(game).LTEState(), LTEStates::NoMoreEvents);
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());

    isLocked = false;
    game.restart();
    enterEvent(game);
    isGone = true;
    game.restart();
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
    EXPECT_FALSE(game.account().ActiveLTEData);
}

TEST(EventFlow, FlagsArePaidFromWhereTheLastPaymentEndedAndGrowWithACard) {
    Driver game(eventPlayer());
    const auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    const auto& reports = game.record<ClaimAnalyticEvent>();
    const auto& cardInfos = game.record<UIShowCardRewardInfoPopupEvent>();
    publish(GrantCardsEvent{.AllCardsToGrant = {{"FlagPrizeCard", 1}}});  // raises the rewards for flags by 10 %
    enterEvent(game);
    game.account().ActiveLTEData->LastClaimedFlag = 1;
    game.grant(Flag, 5);

    game.tap(eventHud, "InEvent/Flags");
    game.waitFor(POPUP_LTE_REWARDS);
    const auto tile = [&](int town, int index) -> SceneObject& {
        return itemOf(game, POPUP_LTE_REWARDS, "Rewards/Content", town).child("Tiles")->get<PooledItems>()->At(index);
    };
    for (const auto& [index, isPaid, waits] : {std::tuple(0, true, false), {4, false, true}, {5, false, false}}) {
        EXPECT_EQ(tile(0, index).child("Earned")->active(), isPaid) << index;
        EXPECT_EQ(tile(0, index).child("WaitsAtHome")->active(), waits) << index;
    }
    EXPECT_EQ(tile(0, 4).child("Text")->get<Label>()->text(), "138 Elixir");
    EXPECT_EQ(tile(2, 0).child("Flags")->child("Amount")->get<Label>()->text(), "15");
    game.tap(tile(0, 1));
    ASSERT_EQ(cardInfos.size(), 1u);
    EXPECT_EQ(cardInfos[0].Amount, 6);

    game.restart();
    EXPECT_EQ(eventsOf(game).GetFlagAlreadyCollected(), 1) << "they are paid at home";
    leaveEvent(game);
    const RewardResultsList& paid = presented.back().AllResults;
    ASSERT_EQ(paid.size(), 4u);
    EXPECT_EQ(presented.back().FlagCounterStart, 2);
    EXPECT_EQ(dynamic_cast<CardRewardResults&>(*paid[0]).CardAmount, 6);
    EXPECT_EQ(dynamic_cast<CurrencyRewardResults&>(*paid[3]).Amount, 138);
    EXPECT_EQ(eventsOf(game).GetFlagAlreadyCollected(), 5);
    const auto last = std::ranges::find(reports, Json("5"), [](const auto& claim) { return claim.Rewards["cost"]; });
    ASSERT_NE(last, reports.end());
    EXPECT_EQ(last->ClaimSource, format("LTE_Carousel_{}_1", game.account().ActiveLTEData->StartDate.ToUnixSeconds()));
    EXPECT_EQ(last->Rewards["costCur"].asText(), "LTE_Flag");
    EXPECT_TRUE(last->Rewards["r5"].isObject());

    ActiveLTEData& record = *game.account().ActiveLTEData;
    record.LastClaimedFlag = 1;
    const auto owned = [&] { return std::pair(record.LastClaimedFlag, goodsOf(game)); };
    expectWholeSaves(game, owned, [&] { game.service<LTERewardPayout>().GrantAllLTEFlagRewards(); });
}

TEST(EventFlow, ARewardThatFailsNeitherHoldsBackTheOthersNorTheResults) {
    Player player = eventPlayer();
    player.prepare = [](Scope&) {
        const RewardHolder failing(std::make_shared<RewardCardWithStageScaling>());  // it cannot be granted
        Asset<LTESettings>("events/Carousel/CarouselEvent")->AllRewardData[1] = failing;
        for (auto& each : Asset<LocalLeaderboardSettings>("settings/events/lte/Leaderboard")->BracketPrizes) {
            const auto prize =
                std::make_shared<RewardLeaderboard>(*each.RewardLeaderboard.GetRewardType<RewardLeaderboard>());
            prize->SecondRewardData = failing;
            each.RewardLeaderboard = RewardHolder(prize);
        }
    };
    Driver game(player);
    const auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    const double elixir = homeElixir(game);
    enterEvent(game);
    game.grant(Flag, 3);
    game.expectError("RewardType CardRewardWithStageScaling has no results");
    skipTo(game, game.account().ActiveLTEData->EndDate + TimeSpan::FromSeconds(5));
    game.backToLevel();
    EXPECT_EQ(presented.at(0).AllResults.size(), 2u) << "the first and the third";
    openEventTab(game);
    EXPECT_TRUE(game.sees(eventHud, "Claim/Finish"));
    EXPECT_EQ(homeElixir(game), elixir + 25);
    game.service<LTERewardPayout>().EndEvent();
    EXPECT_EQ(presented.back().AllResults.size(), 2u) << "the rank and its first prize";
}

TEST(EventFlow, TwoFlagsAtOnceOpenThePadlockOneAfterTheOther) {
    Driver game(eventPlayer());
    enterEvent(game);
    const auto next = [&] { return game.find(eventHud, "FlagLights/Next/Holder/One").get<Image>()->sprite(); };
    std::vector<std::string> shown{next()};
    game.grant(Flag, 1);
    game.wait(0.5);
    game.grant(Flag, 1);
    for (int i = 0; i < 160; ++i) {
        game.frame();
        if (next() != shown.back()) shown.push_back(next());
    }
    ASSERT_EQ(shown.size(), 3u);
    game.tap(eventHud, "FlagLights");
    game.waitFor(TollmarkPanelIds::POPUP_LTE_REWARDS);
    EXPECT_TRUE(shown[2].starts_with("gem")) << shown[2];
    EXPECT_EQ(litFlags(game), 2);

    game.grant(Flag, 22);
    game.wait(8);
    EXPECT_EQ(next(), "check_green");
    EXPECT_FALSE(game.sees(eventHud, "FlagLights/Padlock"));
}

TEST(EventFlow, ALevelThatLoadsWhileARewardSlidesOffShowsTheNextInItsPlace) {
    Driver game(eventPlayer());
    enterEvent(game);
    SceneObject& lights = game.find(eventHud, "FlagLights");
    const auto place = [&] { return game.find(eventHud, "FlagLights/Next/Holder").rectangle()->anchoredPosition().x; };
    game.grant(Flag, 1);
    game.waitUntil("the slide", [&] { return place() < 0; });
    lights.get<IHudWidget>()->OnLevelLoaded();
    game.wait(1);
    EXPECT_EQ(place(), 0);
}

TEST(EventFlow, ThePlaceChangesWhenTrophiesHaveArrived) {
    Driver game(eventPlayer());
    const auto& arrivals = game.record<FlyoutSpriteReachedDestinationEvent>();
    const auto& chestInfos = game.record<UIShowChestInfoPopupEvent>();
    const auto& pages = game.record<UIShowInfoPopupEvent>();
    enterEvent(game);
    publish(GrantCurrencyEvent{.Type = Trophy, .Amount = 40, .ShowFlyout = true, .ScreenSpace = true});
    EXPECT_EQ(game.text(eventHud, "Buttons/Leaderboard"), "-");
    game.wait(2);
    EXPECT_EQ(std::ranges::count(arrivals, Trophy, &FlyoutSpriteReachedDestinationEvent::CurrencyType), 5);
    EXPECT_EQ(game.text(eventHud, "Buttons/Leaderboard"), "1st place");
    LocManager::SetLanguage(LocLanguages::German);
    EXPECT_EQ(game.text(eventHud, "Buttons/Leaderboard"), "1. Platz");
    LocManager::SetLanguage(LocLanguages::English);

    // The opponents collect trophies over time, so the player falls behind.
    const auto& refreshes = game.record<LeaderboardPlayerBracketUpdatedEvent>();
    game.pause(TimeSpan::FromMinutes(2));
    game.wait(1.5);
    EXPECT_EQ(refreshes.size(), 1u);
    skipTo(game, game.now() + TimeSpan::FromHours(20));
    game.backToLevel();
    const auto cup = [&] { return game.text(eventHud, "Buttons/Leaderboard"); };
    const std::string before = cup();
    EXPECT_GT(std::stoi(before), 100);
    // The place is recalculated when the player opens the leaderboard.
    game.account().ActiveLTEData->LTECampaignData->Currencies[Trophy] += 50;
    game.tap(eventHud, "Buttons/Leaderboard");
    game.waitFor(POPUP_LTE_REWARDS);
    EXPECT_NE(cup(), before);
    EXPECT_EQ(game.text(POPUP_LTE_REWARDS, "Player/Place"), "Your place: " + cup());
    game.tap(*itemOf(game, POPUP_LTE_REWARDS, "Leaderboard/Content", 6).child("Prizes")->child("Second"));
    ASSERT_EQ(chestInfos.size(), 1u);
    EXPECT_EQ(chestInfos[0].ChestType, ChestTypes::Wooden);
    EXPECT_TRUE(chestInfos[0].ForceMainGame);
    game.backToLevel();

    // The popup that explains flags appears only once, after the first tutorial lesson about events.
    for (const auto section : {FTUESectionId::StoreTutorial, FTUESectionId::LTE_Exit, FTUESectionId::LTE_Exit})
        publish(CompletedFTUEEvent{section});
    EXPECT_TRUE(pages.empty()) << "after some peace";
    game.forgetNews();
    game.wait(1);
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_TRUE(pages[0].ShowFlagInfoGraph);
}

TEST(EventFlow, ASpecialEventShowsItselfOffAndCallsAgainAfterTwoDays) {
    Driver game(eventPlayer(liquoriceOpens, -1));
    const auto& showcases = game.record<UIShowMagicWumbleShowCasePopupEvent>();
    const auto& calls = game.record<LTEScreenOpenEvent>();
    const auto& wumbleInfos = game.record<UIShowMetaWumbleInfoPopupEvent>();
    const auto idle = [&] {
        for (int i = 0; i < 3; ++i) {
            game.wait(3);  // without a touch, so that popups can open
            game.backToLevel();
            game.forgetNews();
        }
    };
    idle();
    EXPECT_TRUE(showcases.empty()) << "not before it opens";
    const auto shown = [&]() -> UISaveData& { return *game.account().UISaveData; };
    shown().Set(UISaveFlags::EnteredMagicWumbleScree, true);
    const size_t earlier = calls.size();
    game.restart(TimeSpan::FromHours(2));
    idle();
    EXPECT_EQ(showcases.size(), 1u);
    EXPECT_EQ(calls.size(), earlier + 1);
    game.restart();
    idle();
    EXPECT_EQ(calls.size(), earlier + 1) << "not at every start";
    EXPECT_TRUE(shown().Has(UISaveFlags::EnteredMagicWumbleScree)) << "no event forgets the Wumbles' tab";
    openEventTab(game);
    EXPECT_EQ(game.text(eventHud, "Prize/Flags"), "24");
    game.tap(eventHud, "Prize/Info");
    EXPECT_EQ(wumbleInfos.size(), 1u);

    enterEvent(game);
    leaveEvent(game);
    const size_t before = calls.size();
    for (const auto& [hours, paidFlags, expected] : {std::tuple{47, 0, 0u}, {2, 24, 0u}, {1, 0, 1u}, {9, 0, 1u}}) {
        // A player who has all 24 flags is not reminded of the event.
        ActiveLTEData& event = *game.account().ActiveLTEData;
        event.LTECampaignData->Currencies[Flag] = event.LastClaimedFlag = paidFlags;
        skipTo(game, game.now() + TimeSpan::FromHours(hours));
        idle();
        EXPECT_EQ(calls.size() - before, expected) << hours;
    }
    EXPECT_EQ(showcases.size(), 1u);
}

TEST(EventFlow, ThePageOfASpecialEventDoesNotOpenAgainForWhoHasOpenedItAlone) {
    enum { NotStarted, Started, AfterThePrizeOfAnother };
    for (const int way : {NotStarted, Started, AfterThePrizeOfAnother}) {
        SCOPED_TRACE(way);
        Player player = eventPlayer(way == AfterThePrizeOfAnother ? sorbetOpens : liquoriceOpens);
        player.hadPeace = false;
        Driver game(player);
        game.backToLevel();
        if (way == Started) enterEvent(game), leaveEvent(game);
        if (way == AfterThePrizeOfAnother) finishEvent(game, 3, 0);
        const auto& calls = game.record<LTEScreenOpenEvent>();
        game.restart(liquoriceOpens + TimeSpan::FromHours(way == Started ? 51 : 2) - game.now());
        openEventTab(game);
        if (way == AfterThePrizeOfAnother) {
            game.tap(eventHud, "Claim/Finish");
            game.waitFor(POPUP_MULTIREWARDS);
            tapThroughRewards(game);
            game.restart();
        }
        for (int i = 0; i < 3; ++i) {
            game.backToLevel();
            game.forgetNews();
            game.wait(3);
        }
        EXPECT_TRUE(calls.empty());
    }
}

TEST(EventFlow, WhoComesHomeFromASpecialEventIsNotSentBack) {
    for (const bool restarts : {true, false}) {
        Driver game(eventPlayer(liquoriceOpens));
        enterEvent(game);
        game.backToLevel();
        // The event is still running after this time.
        restarts ? game.restart(TimeSpan::FromHours(49)) : game.pause(TimeSpan::FromHours(49));
        game.backToLevel();
        const auto& calls = game.record<LTEScreenOpenEvent>();
        leaveEvent(game);
        for (int i = 0; i < 3; ++i) {
            game.backToLevel();
            game.forgetNews();
            game.wait(3);
        }
        EXPECT_TRUE(calls.empty()) << restarts;
    }
}

TEST(EventFlow, WhoPlaysASpecialEventDailyUntilItsEndIsShownThePrizeAtOnce) {
    Driver game(eventPlayer(liquoriceOpens));
    enterEvent(game);
    game.grant(Flag, 1);
    const auto& calls = game.record<LTEScreenOpenEvent>();
    for (int day = 0; day < 3; ++day) {
        game.backToLevel();
        EXPECT_TRUE(calls.empty());
        game.pause(TimeSpan::FromDays(1));
    }
    game.backToLevel();
    game.forgetNews();
    game.wait(3);
    EXPECT_EQ(calls.size(), 1u);
}

TEST(EventFlow, TheTabNamesTheEventThatItLeadsIntoAlsoAfterAClockThatWasAhead) {
    Driver game(eventPlayer(sorbetOpens));
    enterEvent(game);
    leaveEvent(game);
    game.restart(carouselOpens + TimeSpan::FromHours(1) - game.now());
    openEventTab(game);
    EXPECT_EQ(game.text(eventHud, "LTEScreen/Title"), "Candy Carousel");
    game.tap(eventHud, "Preview/Start");
    waitForCampaign(game, true);
    EXPECT_EQ(game.service<ActiveCampaign>().Id(), "Carousel");
}

TEST(EventFlow, OneThatEndedWhileTheClockWasAheadGoesOnUntilItsPrizeIsTaken) {
    for (const bool restarts : {true, false}) {
        Driver game(eventPlayer());
        enterEvent(game);
        game.grant(Flag, 2);
        leaveEvent(game);
        for (const int days : {365, -365}) {
            restarts ? game.restart(TimeSpan::FromDays(days)) : game.pause(TimeSpan::FromDays(days));
            game.backToLevel();
            game.wait(1);
            EXPECT_EQ(eventsOf(game).LTEState(), days > 0 ? LTEStates::Claim : LTEStates::Active) << restarts;
        }
        enterEvent(game);
        EXPECT_EQ(eventsOf(game).Flags(), 2);
    }
}

TEST(EventFlow, TheShowcaseLeadsStraightIntoTheEvent) {
    Driver game(eventPlayer(liquoriceOpens));
    game.waitFor(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP);
    game.picture("showcase");
    game.tap(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP, "Go");
    waitForCampaign(game, true);
    EXPECT_EQ(eventsOf(game).GetActiveLTEID(), "Liquorice");
}

TEST(EventFlow, AShowcaseThatOutlastsItsEventLeadsToThePrize) {
    Driver game(eventPlayer(liquoriceOpens));
    enterEvent(game);
    game.grant(CurrencyTypes::Flag, 3);
    game.backToLevel();
    leaveEvent(game);
    game.backToLevel();
    const ElementId prize = eventsOf(game).CurrentLTESettings()->FirstWumbleReward()->MetaWumbleID;
    publish(UIShowMagicWumbleShowCasePopupEvent{prize, "Liquorice"});
    game.waitFor(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP);
    const TimeSpan left = DateTime(game.account().ActiveLTEData->EndDate) - game.now();
    game.service<TimeService>().SkipClockOnly(left.TotalSeconds() + 5);
    game.wait(1);
    game.tap(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP, "Go");
    game.wait(10);
    EXPECT_FALSE(game.service<ActiveCampaign>().IsEvent());
    game.tap(eventHud, "Claim/Finish");
    EXPECT_FALSE(game.account().ActiveLTEData);
}

TEST(EventFlow, TheShowcaseComesToNobodyWhoStillTapsOn) {
    Driver game(eventPlayer(liquoriceOpens));
    for (int touch = 0; touch < 5; ++touch) {
        game.tapScreen({540, 640});  // taps the ground
        game.wait(1.5);
        EXPECT_FALSE(game.shows(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP)) << touch;
    }
    game.waitFor(TollmarkPanelIds::MAGICWUMBLES_SHOWCASEPOPUP);
}

TEST(EventFlow, AllFlagsOfEachEventArePresentedAndBringItsBigPrize) {
    Driver game(eventPlayer());
    const auto& presented = game.record<UIShowMultiRewardPopupEvent>();
    for (const DateTime opening : {carouselOpens, sorbetOpens, liquoriceOpens}) {
        game.restart(opening + TimeSpan::FromHours(2) - game.now());
        game.wait(2);
        enterEvent(game);
        game.backToLevel();
        game.picture("level_" + eventsOf(game).GetActiveLTEID());
        game.grant(Flag, 24);
        leaveEvent(game);
        game.waitFor(POPUP_MULTIREWARDS);
        const bool hasOwnCard = opening == carouselOpens;
        EXPECT_EQ(presented.back().AllResults.size(), hasOwnCard ? 2u : 1u) << "which is not one of many tiles";
        if (hasOwnCard) {
            game.wait(3);
            game.picture("all_rewards");
            game.tapScreen({540, 960});
            game.wait(3);
            game.picture("own_card");
        }
        tapThroughRewards(game);
        game.backToLevel();
        game.account().ActiveLTEData.reset();
    }
    EXPECT_TRUE(game.service<CardService>().GetCardInstance("CarouselCard")->OwnsCard());
    EXPECT_TRUE(game.service<MetaWumbleService>().GetWumbleInstance(1512)->IsOwned());
    const PetOutfitData& outfit = game.service<PetOutfitsService>().FindOutfit("Bobble")->Data;
    const CardInstance& card = *game.service<CardService>().GetCardInstance(outfit.CardRequiredToUnlock.name());
    EXPECT_GE(card.CardAmount(), card.GetTotalUpgradeCostCards(outfit.LevelOfCardToUnlock, false));
}

TEST(EventFlow, OffersComeTowardsTheEndAndOneAfterEachEvent) {
    Driver game(eventPlayer());
    const auto& popups = game.record<UIShowOfferPopupEvent>();
    const auto souvenirs = [&] { return bool(offersOf(game).GetOfferInstance("Souvenirs")); };
    enterEvent(game);
    game.grant(Flag, 1);
    for (const auto& [hours, offer] : {std::pair{23, ""}, {2, "SecondWind"}, {36, "FinalSprint"}}) {
        game.restart(TimeSpan::FromHours(hours));
        game.wait(1);
        EXPECT_EQ(liveOffer(game, OfferTypes::LTEOffers), offer);
    }
    EXPECT_FALSE(souvenirs());
    for (int event = 1; event <= 2; ++event) {
        if (event == 1) game.restart(sorbetOpens + TimeSpan::FromHours(1) - game.now());
        if (event == 2) finishEvent(game, 1, 0);
        for (int i = 0; i < 8; ++i) {
            game.backToLevel();
            game.wait(2);
        }
        EXPECT_EQ(std::ranges::count(popups, "Souvenirs", &UIShowOfferPopupEvent::OfferID), event);
        game.backToLevel();
        game.service<LTERewardPayout>().EndEvent();
    }
}

TEST(EventFlow, TheOfferAfterAnEventComesAlsoWhenTheOneBeforeCameLate) {
    Driver game(eventPlayer());
    const auto& popups = game.record<UIShowOfferPopupEvent>();
    const auto souvenirs = [&] {  // idles, and returns how often the offer has appeared so far
        for (int i = 0; i < 8; ++i) {
            game.playOn();
            game.forgetNews();
            game.wait(2);
            game.backToLevel();
        }
        return std::ranges::count(popups, "Souvenirs", &UIShowOfferPopupEvent::OfferID);
    };
    enterEvent(game);
    game.grant(Flag, 1);
    game.restart(sorbetOpens + TimeSpan::FromHours(1) - game.now());
    game.backToLevel();
    game.service<LTERewardPayout>().EndEvent();
    enterEvent(game);  // before the player has been idle long enough for the offer to appear
    leaveEvent(game);
    EXPECT_EQ(souvenirs(), 1);
    finishEvent(game, 1, 0);
    EXPECT_EQ(souvenirs(), 2);
    game.restart();
    EXPECT_EQ(souvenirs(), 2) << "once is enough";
}

// Prints how many flags the player has after each visit, to help balance the events.
TEST(LongEvent, IsPlayedInVisitsOfTenMinutes) {
    for (const auto& [opening, visitsADay] :
         {std::pair{carouselOpens, 4}, {sorbetOpens, 4}, {liquoriceOpens, 4}, {carouselOpens, 1}}) {
        Driver game(eventPlayer(opening));
        game.wait(2);
        enterEvent(game);
        const DateTime start = game.now();
        std::string story = format("{}, {} a day:", eventsOf(game).GetActiveLTEID(), visitsADay);
        for (int hour = 0; hour < 72 && game.wallet(Flag) < 24; hour += 24 / visitsADay) {
            if (hour > 0) game.restart(start + TimeSpan::FromHours(hour) - game.now());
            game.backToLevel();
            GreedyPlayer player(game);
            player.playsMiniGames = true;
            player.idleSeconds = 1;
            for (const double end = game.time() + 600; game.time() < end;) player.act();
            story += format(" {}h {}", hour, game.wallet(Flag));
        }
        std::cout << story << " flags; " << game.wallet(Trophy) << " trophies" << std::endl;
        EXPECT_EQ(game.wallet(Flag) == 24, visitsADay == 4);
    }
}

TEST(EventFlow, OneThatThisBuildDoesNotKnowKeepsNobodyFromTheGame) {
    Player player = eventPlayer();
    player.save = [](AccountData& account) {
        account.ActiveLTEData = Record<ActiveLTEData>();
        account.ActiveLTEData->LTEID = "Circus";
        account.ActiveLTEData->StartDate = carouselOpens - TimeSpan::FromDays(9);
        account.ActiveLTEData->EndDate = carouselOpens - TimeSpan::FromDays(6);
    };
    Driver game(player);
    EXPECT_FALSE(game.account().ActiveLTEData);
}

// A new event lengthens the cycle in which the events repeat, and so shifts their dates.
TEST(EventFlow, AnUpdateWithANewEventLeavesThePlayerInTheOldOne) {
    Player player = eventPlayer(carouselOpens + TimeSpan::FromDays(12));
    player.prepare = [starts = 0](Scope&) mutable {
        if (++starts == 1) return;
        for (LTECalendarData& line : Asset<GlobalLTESettings>("settings/events/GlobalLTESettings")->AllCalendarData)
            line.repeatEveryHours += 96;
    };
    Driver game(player);
    enterEvent(game);
    game.restart(TimeSpan::FromMinutes(30));
    game.backToLevel();
    EXPECT_EQ(game.service<ActiveCampaign>().Id(), "Carousel");
    EXPECT_EQ(game.service<LTEService>().LTEState(), LTEStates::Active);
}
