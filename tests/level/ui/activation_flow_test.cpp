// Tests buildings, gates and treat boxes by touching their floating views and popups.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "account/api/AccountPanelIds.h"
#include "ads/api/AdMessages.h"
#include "ads/api/IncomeBoostMessages.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "ads/watching/TollmarkAdsService.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/world/world_view.h"
#include "events/api/ICoOpetitionRaceService.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/PickupMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/buildings/IncomeGeneratorSettings.h"
#include "level/buildings/IncomeGeneratorVisualStates.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/gates/GateModel.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/assets/DynamicMonoManager.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "rewards/api/ChestPopupMessages.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/api/TreatBoxMessages.h"
#include "rewards/cards/CardInstance.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/cards/TreatBoxService.h"
#include "rewards/ui/chests/ChestContentsPreviewUI.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/ads.h"
#include "ui/api/PopupMessages.h"
#include "ui/api/UiPanelIds.h"

namespace {
using namespace TollmarkPanelIds;

struct TouchedQuarry : SmallQuarry {
    using SmallQuarry::SmallQuarry;

    IncomeGeneratorInstance& building() { return *service<IncomeGeneratorFactory>().TryGetInstanceWithID(Building); }
    void tapPanel(std::string_view path) { tapView(*this, viewOver(building(), "Panel"), path); }
    void tapGate(GridVector cell, std::string_view tracker = "Marker") {
        tapView(*this, viewOverGate(*this, cell, tracker));
    }
    double income(double base) {
        return service<TreatBoxService>().ModifyValue(TreatBoxStatTypes::TreatBoxAllFactoryIncome, base);
    }

    void activateBuilding() {
        dig(Building);
        tapView(*this, viewOver(building(), "Marker"));
        tap(POPUP_FACTORY_ACTIVATE, "Activate");
    }
    void openBuilding() {
        activateBuilding();
        backToLevel();
    }
    void openCheckpoint() {
        dig(Checkpoint);
        tapGate(Checkpoint);
        tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
        backToLevel();
    }
    void reachTheEnd() {
        openBuilding();
        openCheckpoint();
        dig(FinalGate);
    }
    void openTreatBox() {
        dig(Treat);
        wait(1.5);
        tap(Treat);
        waitFor(POPUP_TREATBOX);
    }
    void waitForLevel(int number) {
        waitUntil("the celebration", [this] { return !shows(HUD); });
        waitUntil("the end of the level", [this] { return shows(SPLASH_SCREEN); });
        backToLevel();
        EXPECT_EQ(level(), number);
    }
};

bool wasSavedFor(const std::vector<SaveGameEvent>& saves, const char* source) {
    return std::ranges::count(saves, source, &SaveGameEvent::Source) == 1;
}
}  // namespace

TEST(Activation, ABuildingIsOpenedCollectedUpgradedAndAutomated) {
    TouchedQuarry game;
    const auto& rewards = game.record<UIShowMultiRewardPopupEvent>();
    const auto& saves = game.record<SaveGameEvent>();
    const auto& activated = game.record<IncomeGeneratorActivatedEvent>();
    const auto& odds = game.record<UIShowAllChestProbabilitiesPopupEvent>();
    tapView(game, viewOver(game.building(), "Covered"));
    game.waitFor(POPUP_FACTORY_ACTIVATE);
    EXPECT_TRUE(game.sees(POPUP_FACTORY_ACTIVATE, "Blocked"));
    EXPECT_FALSE(game.sees(POPUP_FACTORY_ACTIVATE, "Activate"));
    game.tap(POPUP_FACTORY_ACTIVATE, "Chest/Odds");
    EXPECT_EQ(odds.at(0).GuaranteedCards, std::vector{game.building().Cards.GetAutomationCard()->CardID()});
    game.backToLevel();

    game.activateBuilding();
    game.waitFor(POPUP_MULTIREWARDS);
    const SceneObject& open = *game.building().Model()->VisualModel()->object().child("Open");
    EXPECT_FALSE(open.active()) << "it opens when the player can see it";
    game.backToLevel();
    EXPECT_TRUE(open.active());
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0].AllResults.at(0)->GetRewardType<RewardChest>()->ChestType, ChestTypes::Wooden);
    EXPECT_EQ(activated.size(), 1u);
    EXPECT_TRUE(wasSavedFor(saves, "ActivateFactory_(0, 4)"));
    game.kill();
    game.start();
    ASSERT_TRUE(game.building().IsGeneratingIncome());
    CardInstance& card = *game.building().Cards.GetAutomationCard();
    ASSERT_TRUE(card.OwnsCard()) << "it is in the chest";

    game.waitUntil("gold to collect", [&] { return game.building().ManuelGenerated(); });
    game.picture("collect");
    game.tapPanel("Income/Collect");
    EXPECT_FALSE(game.building().ManuelGenerated());

    // To automate the building, its card must be at level 2.
    game.tapPanel(game.building().Cards.CanBeAutomated() ? "Tray/AutomateNow" : "Tray/Automate");
    game.waitFor(POPUP_FACTORY_AUTOMATE);
    EXPECT_TRUE(game.sees(POPUP_FACTORY_AUTOMATE, "Rarity/Tick"));
    EXPECT_FALSE(game.sees(POPUP_FACTORY_AUTOMATE, "Level/Tick"));
    EXPECT_FALSE(game.sees(POPUP_FACTORY_AUTOMATE, "Popup/Automate"));
    game.backToLevel();
    game.grant(CurrencyTypes::Elixir, 1000);
    publish(GrantCardsEvent{.AllCardsToGrant = {{card.CardID(), 10}}});
    publish(UpgradeCardEvent{card.CardID()});
    game.wait(1.1);
    const auto& generators = game.service<IncomeGeneratorFactory>();
    const double income = generators.CurrentTotalIncomePerSecond();
    game.tapPanel("Tray/AutomateNow");
    EXPECT_EQ(game.building().GeneratorState(), IncomeGeneratorStates::Automated);
    EXPECT_GT(generators.CurrentTotalIncomePerSecond(), income);
    EXPECT_FALSE(game.shows(POPUP_FACTORY_AUTOMATE));
    EXPECT_TRUE(viewOver(game.building(), "Panel").child("Tray/Cards")->active());
    EXPECT_EQ(activated.size(), 1u) << "abilities do not respond again at each start";
    game.restart();
    EXPECT_EQ(game.building().GeneratorState(), IncomeGeneratorStates::Automated);
}

TEST(Activation, ABuildingAtWorkWobblesWhenItIsTouched) {
    TouchedQuarry game;
    game.openBuilding();
    game.waitUntil("gold to collect", [&] { return game.building().ManuelGenerated(); });
    game.tapPanel("Income/Collect");
    for (const IncomeGeneratorInstance* each :
         {&game.building(), game.service<IncomeGeneratorFactory>().StarterBuilding()}) {
        const SceneObject& look = each->Model()->VisualModel()->object();
        const Vec3 atRest = look.localScale();
        game.tapInWorld(each->Model()->object().position() + Vec3{0, 0.5f, 0});
        game.frame();
        EXPECT_NE(look.localScale(), atRest) << look.path();
    }
}

// After a long pause, the level is reloaded, even if a reward screen was open.
TEST(Activation, ALevelMayEndWhileItsGatePays) {
    TouchedQuarry game;
    game.openBuilding();
    game.dig(game.Checkpoint);
    game.tapGate(game.Checkpoint);
    game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
    game.waitFor(POPUP_MULTIREWARDS);
    publish(LoadMiningGameEvent());
    game.waitFor(SPLASH_SCREEN);
    game.backToLevel();
    EXPECT_TRUE(game.service<GateFactory>().NextGate()->IsFinalGate());
}

TEST(Activation, AnAutomatedBuildingSaysWhenItsCardCanBeUpgraded) {
    TouchedQuarry game({.level = 2});
    game.openBuilding();
    game.building().Automate(false);
    const CardInstance& card = *game.building().Cards.GetAutomationCard();
    const auto shows = [&](const char* hint) {
        game.wait(1.1);
        return viewOver(game.building(), "Panel").child(hint)->active();
    };
    game.grant(CurrencyTypes::Elixir, 1000 - game.wallet(CurrencyTypes::Elixir));
    publish(UpgradeCardEvent{card.CardID()});
    game.grant(CurrencyTypes::Elixir, -game.wallet(CurrencyTypes::Elixir));
    game.tapPanel("Tray/Cards");
    game.waitFor(POPUP_CARD_INFO);  // even if there are too few copies for an upgrade
    game.backToLevel();
    publish(GrantCardsEvent{.AllCardsToGrant = {{card.CardID(), 100}}});
    EXPECT_TRUE(shows("Tray/HasCards"));
    EXPECT_FALSE(shows("Tray/CanUpgrade"));
    game.grant(CurrencyTypes::Elixir, card.GetNextUpgradeCostCurrency());
    EXPECT_TRUE(shows("Tray/CanUpgrade"));
    EXPECT_FALSE(shows("Tray/HasCards"));
}

TEST(Activation, ABoostIsSeenOnTheBuildingsThatItIsFor) {
    TouchedQuarry game;
    const auto& flashes = game.record<BoosterAllowEffectsEvent>();
    game.service<IncomeBoostsService>().AddBoost();
    game.openBuilding();
    EXPECT_EQ(flashes.at(0).specificFactoryGridVector, game.Building);
    SceneObject& income = *viewOver(game.building(), "Panel").child("Income");
    EXPECT_NE(income.child("Amount")->get<Label>()->color(), (Color{1, 1, 1, 1}));
    const Image& groove = *income.child("Progress/Groove")->get<Image>();
    game.wait(1);
    const Color usual = groove.color();
    for (const GridVector cell : {GridVector{5, 5}, game.Building}) {
        publish(BoosterAllowEffectsEvent{cell});
        game.wait(0.4);
        EXPECT_EQ(groove.color() == usual, cell != game.Building);
    }

    const auto& grants = game.record<GrantCurrencyEvent>();
    game.waitUntil("gold to collect", [&] { return game.building().ManuelGenerated(); });
    game.tapPanel("Income/Collect");
    const auto paid =
        std::ranges::find(grants, CollectionMethodTypes::FromBuilding_Manual, &GrantCurrencyEvent::CollectionMethod);
    ASSERT_NE(paid, grants.end());
    EXPECT_EQ(paid->Amount, game.building().GetCurrentIncomePerCycle(0)) << "what its panel shows";
}

TEST(Activation, OneTapBuysWhatTheGoldAllowsUpToTheMilestone) {
    TouchedQuarry game;
    game.openBuilding();
    SceneObject& panel = viewOver(game.building(), "Panel");
    const auto offered = [&] { return panel.child("Tray/Upgrade/Levels")->get<Label>()->text(); };
    const auto& refused = game.record<IncomeGeneratorUpgradeFailedEvent>();
    const auto reached = [&](const char* bar) {
        return panel.child("Tray/Milestone")->child(bar)->get<Image>()->amount();
    };
    EXPECT_EQ(offered(), "+1 Lv");
    EXPECT_EQ(reached("After"), reached("Now"));
    game.tapPanel("Tray/TooDear");
    EXPECT_EQ(refused.size(), 1u);
    EXPECT_EQ(game.building().LevelIndex(), 0);

    game.grant(CurrencyTypes::Gold,
               game.building().Upgrader.GetCostForUpgrades(3) - game.wallet(CurrencyTypes::Gold) + 1);
    game.frame();
    EXPECT_EQ(offered(), "+3 Lv");
    EXPECT_GT(reached("After"), reached("Now"));
    game.tapPanel("Tray/Upgrade");
    EXPECT_EQ(game.building().LevelIndex(), 3);
    EXPECT_FALSE(panel.child("Reached/Factor")->active());

    const double elixir = game.wallet(CurrencyTypes::Elixir);
    const int toMilestone = game.building().Settings.GetMilestoneRateForLevel(3);
    game.grant(CurrencyTypes::Gold, 1e12);
    game.frame();
    game.picture("rich");
    game.tapPanel("Tray/Upgrade");
    game.wait(0.3);
    game.picture("milestone");
    EXPECT_EQ(game.building().LevelIndex(), toMilestone) << "and no further";
    EXPECT_TRUE(panel.child("Reached/Factor")->active());
    EXPECT_GT(game.wallet(CurrencyTypes::Elixir), elixir);
    game.wait(2);
    EXPECT_FALSE(panel.child("Reached/Factor")->active());
}

TEST(Activation, AFingerThatStopsTheRollingLevelBuysNothing) {
    for (const double frameSeconds : {0.05, 0.12}) {  // the second value is that of a slow computer
        SCOPED_TRACE(frameSeconds);
        TouchedQuarry game;
        game.frameSeconds = frameSeconds;
        game.openBuilding();
        game.grant(CurrencyTypes::Gold, 1e12);
        game.lookAt(game.building().Model()->object().position());
        game.wait(1);
        const Rectangle& upgrade = *viewOver(game.building(), "Panel").child("Tray/Upgrade")->rectangle();
        const auto tap = [&] { game.tapScreen(upgrade.toScreen(upgrade.rect().center())); };
        const float before = upgrade.toScreen({}).y;
        Pointer::current().turnWheel(1);
        game.wait(0.1);
        ASSERT_NE(upgrade.toScreen({}).y, before);
        tap();
        EXPECT_EQ(game.building().LevelIndex(), 0);
        tap();
        EXPECT_GT(game.building().LevelIndex(), 0);
    }
}

TEST(Activation, AMilestonePaysMoreElixirInALaterLevel) {
    std::vector<double> paid;
    for (const int level : {1, 3}) {
        TouchedQuarry game({.level = level});
        game.openBuilding();
        const auto& grants = game.record<GrantCurrencyEvent>();
        game.grant(CurrencyTypes::Gold, game.building().Upgrader.GetCostForMilestoneUpgrade());
        game.building().Upgrader.AutoUpgrade(true);
        for (const GrantCurrencyEvent& each : grants) {
            if (each.CollectionMethod == CollectionMethodTypes::FromBuilding_Milestone) paid.push_back(each.Amount);
        }
    }
    ASSERT_EQ(paid.size(), 2u);
    EXPECT_GT(paid[1], paid[0]);
}

// In an event, chests hold more for each building and gate that the player has opened.
TEST(Activation, InAnEventTheChestHoldsWhatItsPopupHasShown) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto activate = [&](PanelID popup) {
        game.waitFor(popup);
        std::vector<std::string> shown;
        for (const Label* label : game.find(popup).allBelow<Label>()) shown.push_back(label->text());
        const size_t before = screens.size();
        game.tap(popup, "Activate");
        ASSERT_GT(screens.size(), before) << popup.ToString();
        const auto& chest = dynamic_cast<ChestRewardResults&>(*screens[before].AllResults.at(0));
        EXPECT_FALSE(chest.CurrencyRewards.empty());
        for (const auto& [currency, amount] : chest.CurrencyRewards) {
            const std::string text = " " + ChestAmountText(currency, amount);  // follows the currency's icon
            EXPECT_TRUE(std::ranges::any_of(shown, [&](const auto& label) { return label.ends_with(text); })) << text;
        }
        game.backToLevel();
    };
    const GridVector building = game.service<IncomeGeneratorFactory>().GetUnlockablePositions().at(0);
    game.service<ObstacleFactory>().DestroyObstacle(building);
    game.wait(0.5);
    publish(UIShowFactoryActivatePopupEvent{building});
    activate(POPUP_FACTORY_ACTIVATE);
    digToNextGate(game);
    publish(
        UIShowCheckpointActivatePopupEvent{.IdPos = game.service<GateFactory>().NextGate()->IdPos(), .CanOpen = true});
    activate(POPUP_CHECKPOINT_ACTIVATE);
}

TEST(Activation, ABuildingIsShownAlsoWhileItsCardIsSwitchedOff) {
    Driver game({.level = 8,
                 .prepare = [](Scope&) { Asset<CardData>("GameData/rewards/cards/CaramelCard")->Enabled = false; }});
    const auto& buildings = game.service<IncomeGeneratorFactory>();
    std::set<std::string> pictures;
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) {
        if (buildings[i].IsStarterBuilding) continue;
        publish(UIShowFactoryActivatePopupEvent{buildings[i].IdPos()});
        game.waitFor(POPUP_FACTORY_ACTIVATE);
        const auto& picture = *game.find(POPUP_FACTORY_ACTIVATE, "Sweet").get<Image>();
        pictures.insert(buildings[i].BuildingDataID() + " " + picture.sprite());
        game.backToLevel();
    }
    EXPECT_EQ(pictures, (std::set<std::string>{"Caramel art_caramel", "Fudge art_fudge", "JellyBeans art_beans",
                                               "Mints art_mints"}));
}

TEST(Activation, AClosedGateSaysWhatIsMissingWhileItBreaksFree) {
    TouchedQuarry game;
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    publish(UIShowCheckpointActivatePopupEvent{.IdPos = gate});
    game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
    EXPECT_EQ(game.text(POPUP_CHECKPOINT_ACTIVATE, "Blocked/Text"),
              "First dig out this gate and open every building before it.");
    game.service<ObstacleFactory>().DestroyObstacle(gate);
    game.wait(0.5);
    EXPECT_EQ(game.text(POPUP_CHECKPOINT_ACTIVATE, "Blocked/Text"), "First open every building before this gate.");
}

TEST(Activation, ATouchOfTheThingItselfIsAsGoodAsOneOfItsSign) {
    TouchedQuarry game;
    const auto touch = [&](GridVector thing, PanelID popup) {
        game.wait(1);
        game.tap(thing);
        game.waitFor(popup);
        game.back();
        game.waitUntilGone(popup);
    };
    touch(SmallQuarry::Checkpoint, POPUP_CHECKPOINT_ACTIVATE);
    touch(SmallQuarry::Building, POPUP_FACTORY_ACTIVATE);
    game.dig(SmallQuarry::Checkpoint);
    touch(SmallQuarry::Checkpoint, POPUP_CHECKPOINT_ACTIVATE);

    InputService::PushTouchableType(WorldSpaceTouchableTypes::Obstacles);  // as during a tutorial lesson
    game.wait(1);
    game.tap(SmallQuarry::Checkpoint);
    game.wait(1);
    EXPECT_FALSE(game.shows(POPUP_CHECKPOINT_ACTIVATE));
    InputService::PopTouchableStack();
}

// A tap on the lower edge of a box must reach the box. On screen, that edge overlaps the cells where the gate was.
TEST(Activation, WhatIsOpenKeepsNoTouchFromTheBoxesBehindIt) {
    TouchedQuarry game;
    game.openBuilding();
    game.openCheckpoint();
    game.wait(2);
    const auto openBoxes = [&] {
        game.grant(CurrencyTypes::Gold, 1000);
        for (int i = 0; i < 6; ++i) game.tap(HUD, "Hire/Button");
        game.wait(2);
        const auto& boxes = game.service<BoxFactory>();
        for (int left = 6; left > 0; --left) {
            ASSERT_EQ(boxes.TotalAvailableBoxesCount(), left);
            game.tapInWorld(boxes[0].ModelPos() + Vec3{0, 0.1f, -0.4f});
            game.wait(0.2);
        }
        EXPECT_EQ(boxes.TotalAvailableBoxesCount(), 0);
    };
    openBoxes();
    game.service<WorkerFactory>().RemoveEntireWorkforce();
    game.restart();
    openBoxes();
}

// When a gate opens, obstacles behind it may count as out of reach until the crew has followed. An obstacle must still
// respond to taps once a worker digs there.
TEST(Activation, WhereverWorkersDigATouchOffersToSkipIt) {
    TouchedQuarry game;
    game.account().GetActiveCampaignData(false)->SystemUnlockData->UnlockedSystems.push_back(
        SystemUnlockingTypes::Consumables);
    ObstacleInstance& sweet = *game.service<ObstacleFactory>().TryGetAtPosition(SmallQuarry::Plain);
    sweet.SetHealthLeft(1e6);
    sweet.SetInteractable(false);
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, {0, 2}, -1, true);
    game.wait(2);
    game.tap(SmallQuarry::Plain);
    game.waitFor(POPUP_INVENTORY_USE);
}

TEST(Activation, AHastyFingerGetsOneChest) {
    TouchedQuarry game;
    const auto& rewards = game.record<UIShowMultiRewardPopupEvent>();
    game.dig(game.Building);
    tapView(game, viewOver(game.building(), "Marker"));
    game.waitFor(POPUP_FACTORY_ACTIVATE);
    EXPECT_FALSE(game.sees(POPUP_FACTORY_ACTIVATE, "Blocked"));
    const Rectangle& button = *game.find(POPUP_FACTORY_ACTIVATE, "Activate").rectangle();
    const Vec2 point = button.toScreen(button.rect().center());
    game.frameSeconds = 1.0 / 60;
    for (int i = 0; i < 3; ++i) game.tapScreen(point);
    EXPECT_EQ(rewards.size(), 1u);
}

TEST(Activation, AGatePaysItsChestOnceAndOnlyIfItOpens) {
    TouchedQuarry game;
    const auto& rewards = game.record<UIShowMultiRewardPopupEvent>();
    const auto tryToOpen = [&] {
        publish(UIShowCheckpointActivatePopupEvent{.IdPos = game.Checkpoint, .CanOpen = true});
        game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
        game.backToLevel();
        return game.gate(game.Checkpoint).Opened();
    };
    game.dig(game.Checkpoint);
    EXPECT_FALSE(tryToOpen()) << "the building before it does not run";
    EXPECT_TRUE(rewards.empty());
    game.openBuilding();
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(tryToOpen());
    EXPECT_EQ(rewards.size(), 2u) << "one for the building, one for the gate";
}

TEST(Activation, AKillWhileTheChestIsOpenedUndoesNothing) {
    TouchedQuarry game;
    const auto killAtTheChest = [&] {
        game.waitFor(POPUP_MULTIREWARDS);
        game.wait(1);
        const std::string cards = dump(*game.account().MainCampaignData->AllCardData);
        game.kill();
        game.start();
        game.waitFor(POPUP_MULTIREWARDS);  // shows the chest's contents again
        EXPECT_EQ(dump(*game.account().MainCampaignData->AllCardData), cards);
        game.backToLevel();
    };
    game.activateBuilding();
    killAtTheChest();
    EXPECT_TRUE(game.building().IsActivated());

    game.dig(game.Checkpoint);
    game.tapGate(game.Checkpoint);
    game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
    killAtTheChest();
    EXPECT_TRUE(game.gate(game.Checkpoint).Opened());
}

TEST(Activation, SavesAreFreeAgainWhenThereIsNoBuilding) {
    TouchedQuarry game;
    game.dig(game.Building);
    publish(UIShowFactoryActivatePopupEvent{game.Building});
    game.back();
    game.waitUntilGone(POPUP_FACTORY_ACTIVATE);
    publish(UIShowFactoryActivatePopupEvent{{6, 40}});
    game.waitFor(POPUP_FACTORY_ACTIVATE);
    const auto& rewards = game.record<UIShowMultiRewardPopupEvent>();
    game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
    EXPECT_TRUE(game.service<IPlayerDataService>().IsAllowedToSave());
    EXPECT_TRUE(rewards.empty());
}

TEST(Activation, ACardComesBeforeTheChestAndABuildingMayHaveItsOwnChest) {
    Player player{.content = oneLevel("")};
    player.content["levels/Only.json"] =
        R"({"type": "LevelLayout", "Map": ["#GGGGG#", "#GGGGG#", "BB.OO..", "BB.OO..", "......."],
        "Legend": {"#": {"Barrier": {}},
            "O": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Caramel",
                  "ActivationChestOverrideSettingsName": "GameData/rewards/chests/BrulosOven"}},
            "B": {"IncomeGenerator": {"Size": {"x": 2, "z": 2}, "IncomeGeneratorSettingsAddress": "Fudge",
                  "UnlockOnActivationCardID": "TreatTagCard"}},
            "G": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "CheckPoint", "ForceUnlockCardID": "TreatMalletCard"}}}})";
    Driver game(player);
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto& unlocked = game.record<ManualUnlockCardEvent>();
    for (const GridVector cell : {GridVector{0, 1}, {3, 1}, {1, 3}})
        game.service<ObstacleFactory>().DestroyObstacle(cell);
    game.wait(0.5);
    for (const GridVector cell : {GridVector{3, 1}, {0, 1}}) {
        tapView(game, viewOver(*game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(cell), "Marker"));
        game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
        game.backToLevel();
    }
    tapView(game, viewOverGate(game, {1, 3}, "Marker"));
    game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");

    const std::pair<const char*, ChestTypes> wanted[] = {{"TreatTagCard", ChestTypes::Wooden},
                                                         {"TreatMalletCard", ChestTypes::Iron}};
    ASSERT_EQ(screens.size(), 3u);
    ASSERT_EQ(unlocked.size(), 2u);
    for (size_t i = 0; i < 2; ++i) {
        const RewardResultsList& results = screens[i + 1].AllResults;
        ASSERT_EQ(results.size(), 2u);
        EXPECT_EQ(unlocked[i].CardToUnlock, wanted[i].first);
        const auto& card = dynamic_cast<CardUnlockingRewardResults&>(*results[0]);
        EXPECT_EQ(card.CardID, wanted[i].first);
        EXPECT_EQ(card.levelUnlocked, 1);
        EXPECT_EQ(results[1]->GetRewardType<RewardChest>()->ChestType, wanted[i].second);
    }
    auto& own = dynamic_cast<ChestRewardResults&>(*screens[0].AllResults.at(0));
    EXPECT_EQ(own.ChestType, ChestTypes::MagicWumbleLarge);
    EXPECT_EQ(own.CurrencyRewards[CurrencyTypes::Syrup], 400);
}

TEST(Activation, ACardThatIsSwitchedOffAtItsGateIsThereOnceItIsBack) {
    bool isOn = false;
    Driver game({.level = 4, .prepare = [&](Scope&) {
                     Asset<CardData>("GameData/rewards/cards/TreatMalletCard")->Enabled = isOn;
                 }});
    openNextGate(game);
    game.backToLevel();
    isOn = true;
    game.restart();
    EXPECT_TRUE(game.service<CardService>().GetCardInstance("TreatMalletCard")->OwnsCard());
}

TEST(Activation, ACheckpointSaysWhyNotAndIsSavedAfterItsRewards) {
    TouchedQuarry game;
    const auto isBlocked = [&](const char* tracker) {
        game.tapGate(game.Checkpoint, tracker);
        game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
        const bool blocked =
            game.sees(POPUP_CHECKPOINT_ACTIVATE, "Blocked") && !game.sees(POPUP_CHECKPOINT_ACTIVATE, "Activate");
        game.backToLevel();
        return blocked;
    };
    EXPECT_TRUE(isBlocked("Covered"));
    game.dig(game.Checkpoint);
    EXPECT_TRUE(isBlocked("Marker")) << "the building before it does not run";
    SceneObject& marker = viewOverGate(game, game.Checkpoint, "Marker");
    EXPECT_FALSE(marker.child("Pin")->active());
    game.picture("locked");
    game.openBuilding();
    EXPECT_TRUE(marker.child("Pin")->active());

    game.tapGate(game.Checkpoint);
    game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
    EXPECT_NE(game.text(POPUP_CHECKPOINT_ACTIVATE, "Bonuses").find("+25%"), std::string::npos);
    EXPECT_TRUE(std::ranges::any_of(
        game.find(POPUP_CHECKPOINT_ACTIVATE, "Bonuses").allBelow<Label>(false),
        [](const Label* label) { return label->text().find("x1.5 cheaper") != std::string::npos; }));
    const auto& saves = game.record<SaveGameEvent>();
    const auto& camera = game.record<MoveCameraToPosEvent>();
    const auto& announced = game.record<PreActivationFromUiEvent>();
    game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
    EXPECT_FALSE(game.service<IPlayerDataService>().IsAllowedToSave());
    publish(UIShowFactoryActivatePopupEvent{game.Building});  // opens behind the reward screen
    while (!game.shows(POPUP_FACTORY_ACTIVATE)) {
        tapRewardScreen(game);
        game.wait(0.1);
    }
    game.wait(1);
    EXPECT_FALSE(wasSavedFor(saves, "ActivateCheckpoint_(1, 7)")) << "the Wumbles' part waits for a free view";
    const SceneObject& doors = *game.gate(game.Checkpoint).Model()->object().child("Gate/Swinging");
    auto& starter = *game.service<IncomeGeneratorFactory>().StarterBuilding()->Model();
    const SceneObject& stand = starter.VisualModel()->GetReference<IncomeGeneratorVisualStates>()->object();
    EXPECT_FALSE(doors.active()) << "they swing open when the player can see it";
    EXPECT_LT(stand.localScale().x, 0.01f) << "and then the stand moves on";
    game.backToLevel();
    EXPECT_TRUE(doors.active());
    EXPECT_TRUE(wasSavedFor(saves, "ActivateCheckpoint_(1, 7)"));
    EXPECT_EQ(camera.at(0).Pos, game.Checkpoint);
    EXPECT_EQ(announced.at(0).ObjectType, ActivationObjectTypes::Checkpoint);
    for (int i = 0; i < 12; ++i) game.tapInWorld(starter.object().position());
    game.wait(1);
    EXPECT_GT(stand.localScale().x, 0.8f) << "however often it was tapped on its way";
    game.picture("moved_on");
    game.kill();
    game.start();
    EXPECT_TRUE(game.gate(game.Checkpoint).Opened());
}

TEST(Activation, TheLastGateWarnsOfWhatIsLeftAndLeadsToTheNextLevel) {
    TouchedQuarry game;
    game.reachTheEnd();
    game.tapGate(game.FinalGate);
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    std::string next;
    for (const char* note : {"Board", "Runner", "Cards", "Wumbles", "Race", "Items", "BoneRace"}) {
        if (game.sees(POPUP_ENDLEVEL_ACTIVATE, format("Next/{}", note))) next.append(note).append(" ");
    }
    EXPECT_EQ(next, "Board Cards ");
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
    game.waitFor(POPUP_UNCLAIMEDREWARDS);
    for (const char* present : {"First", "Second", "Third"})  // the chest, the gems and the treat box
        EXPECT_TRUE(game.sees(POPUP_UNCLAIMEDREWARDS, format("Presents/{}", present))) << present;
    game.tap(POPUP_UNCLAIMEDREWARDS, "Close");
    game.backToLevel();
    EXPECT_FALSE(game.gate(game.FinalGate).Opened());

    const auto& questions = game.record<UIShowUnclaimedRewardsPopupEvent>();
    const auto& sweets = game.service<ObstacleFactory>().RemainingObstaclesByList();
    const auto reached = std::ranges::find_if(sweets, [&](const ObstacleInstance* each) {
        return game.service<IGridStateInfoProvider>().IsGridPositionAccessible(each->IdPos());
    });
    game.service<DerizurodoruService>().TrySpawnBlossom({(*reached)->IdPos(), TimeSpan::FromHours(1), {}});
    game.tapGate(game.FinalGate);
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
    EXPECT_EQ(std::ranges::count(questions.at(0).UnclaimedIcons, "chest_blossom"), 1);
    publish(SpawnLevelCurrencyEvent{CurrencyTypes::Flag, 1, {6, 0}});
    game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.waitUntil("the fade from black", [&] { return game.shows(POPUP_SCREENFADER); });
    game.waitUntilGone(POPUP_SCREENFADER);
    game.picture("celebration");
    game.waitUntil("the fade to white", [&] { return game.shows(POPUP_SCREENFADER); });
    game.waitForLevel(2);
    EXPECT_FALSE(game.shows(POPUP_SCREENFADER));
    EXPECT_EQ(game.wallet(CurrencyTypes::Flag), 1) << "no flag is left behind";
    game.openBuilding();  // the new level's floating views respond to touches
    game.picture("next_level");
}

TEST(Activation, ATapThatOnlyFollowsTheOneOnTheLastGateDoesNotEndTheLevel) {
    TouchedQuarry game;
    game.reachTheEnd();
    game.tapGate(game.FinalGate);
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    const Rectangle& button = *game.find(POPUP_ENDLEVEL_ACTIVATE, "Activate").rectangle();
    const Vec2 place = button.toScreen(button.rect().center());
    game.backToLevel();
    game.wait(3);
    game.tapGate(game.FinalGate);
    game.wait(0.1);
    game.tapScreen(place);
    game.wait(1);
    EXPECT_FALSE(game.shows(POPUP_UNCLAIMEDREWARDS));
    game.tapScreen(place);
    game.waitFor(POPUP_UNCLAIMEDREWARDS);
}

TEST(Activation, ASecondTapOnWhatExplainsTheWayOnDoesNotEndTheLevel) {
    TouchedQuarry game;
    game.reachTheEnd();
    game.tapGate(game.FinalGate);
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    for (const double pause : {0.1, 0.2, 0.3, 0.4}) {
        game.wait(2);
        game.tap(POPUP_ENDLEVEL_ACTIVATE, "Next/Board/Info");
        game.waitFor(POPUP_LTE_INFO);
        game.wait(2);
        const Rectangle& button = *game.find(POPUP_LTE_INFO, "Continue").rectangle();
        const Vec2 place = button.toScreen(button.rect().center());
        game.tapScreen(place);
        game.wait(pause);
        game.tapScreen(place);
        game.wait(1);
        EXPECT_EQ(game.topPanel(), POPUP_ENDLEVEL_ACTIVATE) << pause << " s between the taps";
    }
}

TEST(Activation, AChestOrGemsOnTheGroundAloneBringTheWarning) {
    for (const GridVector left : {TouchedQuarry::Chest, TouchedQuarry::Gems}) {
        TouchedQuarry game;
        game.openTreatBox();
        game.backToLevel();
        for (const GridVector cell : {game.Gems, game.Chest}) {
            game.dig(cell);
            if (cell == left) continue;
            game.wait(1.5);
            game.tap(cell);
            game.backToLevel();
        }
        game.reachTheEnd();
        ASSERT_FALSE(game.service<ObstacleFactory>().HasRemainingPremiumRewards());
        game.tapGate(game.FinalGate);
        game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
        game.waitFor(POPUP_UNCLAIMEDREWARDS, 2);
        const auto& moves = game.record<MoveCameraToPosEvent>();
        game.tap(POPUP_UNCLAIMEDREWARDS, "Stay");
        ASSERT_EQ(moves.size(), 1u);
        EXPECT_EQ(moves[0].Pos, left);
    }
}

TEST(Activation, ThePresentBehindABellIsMissedOnlyByWhoHasItsWumble) {
    for (const bool hasWumble : {false, true}) {
        Player player = wumbles::player(1, {{.ID = wumbles::Tuppet, .Level = hasWumble ? 1 : 0}});
        player.content = {
            {"levels/MainLevels.json",
             R"({"type": "LevelLayoutSet", "VisualLayout": "levels/SweetsTheme", "levels": ["levels/First", "levels/Second"]})"},
            {"levels/Second.json", R"({"type": "LevelLayout", "Map": ["......."]})"},
            {"levels/First.json", R"({"type": "LevelLayout", "MiniGameSettings": "minigames/boards/Board1",
                "Map": ["#EEEEE#", "#EEEEE#", "#......", "cb.....", "#......", "......."],
                "Legend": {"#": {"Barrier": {}}, "b": {"MetaObstacle": {"ObstacleRewardType": "MetaObstacle"}},
                           "c": {"Obstacle": {"ObstacleRewardType": "ChestTier2"}},
                           "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})"}};
        Driver game(std::move(player));
        game.backToLevel();
        const auto& questions = game.record<UIShowUnclaimedRewardsPopupEvent>();
        publish(UIShowEndLevelActivatePopupEvent{.IdPos = {1, 4}, .CanOpen = true});
        game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
        game.wait(0.2);
        ASSERT_EQ(questions.size(), hasWumble ? 1u : 0u);
        if (hasWumble) EXPECT_EQ(questions[0].UnclaimedIcons.size(), 2u) << "the bell's own, and the chest";
    }
}

TEST(Activation, ARacePaysBeforeTheLastGateOpens) {
    struct Race : LivingObject, ICoOpetitionRaceService {
        bool IsActivationDisabled() const override { return false; }
        bool EventRunning() const override { return claims == 0; }
        bool HasRewardAvailable() const override { return false; }
        void ClaimRaceRewards(Callback<> afterwards) override { ++claims, onSeen = afterwards; }
        Callback<> onSeen;
        int claims = 0;
    } race;
    TouchedQuarry game;
    game.building().Model()->object().scope().existing<Race, ICoOpetitionRaceService>(race);
    game.reachTheEnd();
    game.tapGate(game.FinalGate);
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
    game.waitFor(POPUP_UNCLAIMEDREWARDS);
    EXPECT_TRUE(game.sees(POPUP_UNCLAIMEDREWARDS, "Popup/Race"));
    game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.wait(1);
    EXPECT_EQ(race.claims, 1);
    EXPECT_FALSE(game.gate(game.FinalGate).Opened());
    race.onSeen();
    game.waitForLevel(2);
}

TEST(Activation, TheLastGateWaitsForAPlayerWhoLeavesWhileTheRacePays) {
    struct Race : LivingObject, ICoOpetitionRaceService {
        bool IsActivationDisabled() const override { return false; }
        bool EventRunning() const override { return false; }
        bool HasRewardAvailable() const override { return true; }
        void ClaimRaceRewards(Callback<> afterwards) override {
            publish(UIShowMultiRewardPopupEvent{
                .AllResults = {MakeResults<CurrencyRewardResults>(std::make_shared<RewardCurrency>())},
                .OnFinished = afterwards});
        }
    } race;
    TouchedQuarry game;
    game.building().Model()->object().scope().existing<Race, ICoOpetitionRaceService>(race);
    game.reachTheEnd();
    game.tapGate(game.FinalGate);
    game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
    game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
    game.waitFor(POPUP_MULTIREWARDS);
    game.pause(TimeSpan::FromMinutes(20));
    game.backToLevel();
    game.wait(1);
    EXPECT_EQ(game.level(), 1);
    EXPECT_FALSE(game.gate(game.FinalGate).Opened());
}

TEST(Activation, TheLastLevelCannotBeLeft) {
    TouchedQuarry game({.level = 3});
    game.reachTheEnd();
    SceneObject& marker = viewOverGate(game, game.FinalGate, "Marker");
    EXPECT_TRUE(marker.child("ComingSoon")->activeInHierarchy());
    EXPECT_FALSE(marker.child("Ready")->activeInHierarchy());
    game.lookAt(game.FinalGate.ToVec3XZ());
    game.picture("coming_soon");
    const double gold = game.wallet(CurrencyTypes::Gold);
    game.wait(5);
    EXPECT_GT(game.wallet(CurrencyTypes::Gold), gold);
}

TEST(TreatBoxPopup, PreviewsGrantsAndUpgradesOnce) {
    TouchedQuarry game;
    const auto& grants = game.record<GrantTreatBoxEvent>();
    const auto& applied = game.record<UITreatBoxAppliedEvent>();
    tapView(game, viewOver(*game.service<ObstacleFactory>().TryGetObstacleAtTransform(game.Treat), "Health"), "Peek");
    game.tap(POPUP_TREATBOX, "Close");
    game.wait(1);
    EXPECT_TRUE(grants.empty() && applied.empty());

    game.openTreatBox();
    EXPECT_EQ(game.income(100), 200);
    EXPECT_FALSE(game.sees(POPUP_TREATBOX, "Close"));
    game.tap(POPUP_TREATBOX, "Video/Ready");
    closeAdEarly(game);
    game.tap(POPUP_TREATBOX, "Video/Loading");
    EXPECT_EQ(game.income(100), 200);

    game.tap(POPUP_TREATBOX, "Video/Ready");
    watchAd(game);
    const double boosted = game.income(100);
    EXPECT_GT(boosted, 200);
    game.wait(0.5);
    EXPECT_NE(game.text(POPUP_TREATBOX, "Scene/Value").find("#CCFF00"), std::string::npos);
    game.picture("boosted");
    game.service<TollmarkAdsService>().SetRemovedAds(true);
    game.tap(POPUP_TREATBOX, "Claim");
    game.wait(0.5);
    EXPECT_EQ(grants.size(), 2u);
    EXPECT_EQ(applied.size(), 1u);
    game.kill();
    game.start();
    EXPECT_EQ(game.income(100), boosted);
}

TEST(TreatBoxPopup, OpensByItsSignAndNotByWhoStandsBeforeTheBox) {
    TouchedQuarry game;
    auto& workers = game.service<WorkerFactory>();
    const GridVector before = game.Treat - GridVector::forward, goal{5, 0};
    workers.CreateNewWorkerInstance(5, RewardBoxTypes::None, before, -1, true);
    game.lookAt(before.ToVec3XZ());
    const WorldView& view = *game.service<CameraController>().WorldCamera;
    SceneObject& box = *game.service<ObstacleFactory>().TryGetObstacleAtTransform(game.Treat);
    const Rectangle& sign = *viewOver(box, "Health").child("Peek/Face")->rectangle();
    game.tapScreen(sign.toScreen(sign.rect().center()));
    game.waitFor(POPUP_TREATBOX);
    game.backToLevel();
    game.swipe(view.toScreen(before.ToVec3XZ() + Vec3{0, 1.1f, 0}), view.toScreen(goal.ToVec3XZ() + Vec3{0, 0.4f, 0}));
    game.wait(0.5);
    EXPECT_EQ(workers[workers.TotalActiveWorkers() - 1].Pos(), goal);
    EXPECT_FALSE(game.shows(POPUP_TREATBOX));
}

TEST(TreatBoxPopup, GivesTheBetterBoxToWhoHasRemovedTheAds) {
    for (const bool beforehand : {true, false}) {
        SCOPED_TRACE(beforehand ? "before it opens" : "while it is open");
        TouchedQuarry game;
        const auto& grants = game.record<GrantTreatBoxEvent>();
        game.service<TollmarkAdsService>().SetRemovedAds(beforehand);
        game.openTreatBox();
        game.service<TollmarkAdsService>().SetRemovedAds(true);
        for (int i = 0; i < 2; ++i) publish(AdsRemovedUpdatedEvent());
        EXPECT_FALSE(game.sees(POPUP_TREATBOX, "Claim"));
        EXPECT_FALSE(game.sees(POPUP_TREATBOX, "Offer"));
        game.wait(0.5);
        EXPECT_NE(game.text(POPUP_TREATBOX, "Scene/Value").find("x3"), std::string::npos);
        EXPECT_EQ(game.text(POPUP_TREATBOX, "Video/AdFree"), "Collect") << "there is nothing left to boost";
        game.picture("ad_free");
        game.tap(POPUP_TREATBOX, "Video/AdFree");
        EXPECT_FALSE(game.shows(POPUP_TREATBOX));
        EXPECT_EQ(grants.size(), beforehand ? 1u : 2u);
        EXPECT_GT(game.income(100), 200);
    }
}

TEST(Activation, WithAnInventoryGatesPayItemsAndPopupsOfferToSkipTheDigging) {
    TouchedQuarry game;
    game.account().GetActiveCampaignData(false)->SystemUnlockData->UnlockedSystems.push_back(
        SystemUnlockingTypes::Consumables);
    for (const GridVector cell : {game.Checkpoint, game.Building, game.Treat})
        game.service<ObstacleFactory>().TryGetAtPosition(cell)->SetHealthLeft(1e6);
    for (const GridVector cell : {GridVector{3, 6}, GridVector{2, 5}, GridVector{5, 2}})
        game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::None, cell, -1, true);
    game.wait(2);
    const auto& uses = game.record<UIShowInventoryUsePopupEvent>();
    const auto takeShortcut = [&](PanelID popup, GridVector target) {
        game.tap(popup, "Skip");
        game.waitFor(POPUP_INVENTORY_USE);
        EXPECT_EQ(uses.back().TargetPos, target);
        game.backToLevel();
    };
    game.tapGate(game.Checkpoint, "Covered");
    game.waitFor(POPUP_CHECKPOINT_ACTIVATE);
    EXPECT_EQ(game.text(POPUP_CHECKPOINT_ACTIVATE, "Items/Value"), "10m");
    game.picture("items");
    takeShortcut(POPUP_CHECKPOINT_ACTIVATE, game.Checkpoint);
    tapView(game, viewOver(game.building(), "Covered"));
    takeShortcut(POPUP_FACTORY_ACTIVATE, game.Building);
    tapView(game, viewOver(*game.service<ObstacleFactory>().TryGetObstacleAtTransform(game.Treat), "Health"), "Peek");
    takeShortcut(POPUP_TREATBOX, game.Treat);
    tapView(game, viewOver(game.building(), "Covered"));
    EXPECT_TRUE(game.sees(POPUP_FACTORY_ACTIVATE, "Skip"));
    game.dig(game.Building);
    EXPECT_FALSE(game.sees(POPUP_FACTORY_ACTIVATE, "Skip")) << "it is dug out";
    EXPECT_TRUE(game.sees(POPUP_FACTORY_ACTIVATE, "Activate"));
    game.backToLevel();

    game.openBuilding();
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    game.openCheckpoint();
    EXPECT_EQ(screens.at(0).AllResults.back()->RewardGiven->RewardType(), RewardTypes::Consumable);
    EXPECT_EQ(game.text(HUD, "Bag/Unlocked/Chip"), "10m");
    game.tapGate(game.FinalGate, "Covered");
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    EXPECT_EQ(game.text(POPUP_ENDLEVEL_ACTIVATE, "Items/Value"), "20m");
    EXPECT_FALSE(game.sees(POPUP_ENDLEVEL_ACTIVATE, "Skip")) << "nobody digs there";
}
