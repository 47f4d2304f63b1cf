// Tests the Wumble features by using them as a player would.
#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <map>

#include "abilities/ability_quarry.h"
#include "abilities/api/AbilitiesPanelIds.h"
#include "abilities/api/AbilityMessages.h"
#include "account/api/AccountPanelIds.h"
#include "analytics/api/MagicWumbleActiveEvent.h"
#include "analytics/api/UpgradedItemAnalyticEvent.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MagicObstacleActivation.h"
#include "collections/wumbles/wumble_deeds.h"
#include "collections/wumbles/wumble_player.h"
#include "core/config/GlobalElementRegister.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/save/data/UISaveData.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/ui/floating_views.h"
#include "player/campaign.h"
#include "player/greedy_player.h"
#include "player/monkey.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/ShortfallMessages.h"
#include "rewards/prices/GemPrices.h"
#include "shop/api/NotEnoughMessages.h"
#include "shop/api/ShopPanelIds.h"

using namespace TollmarkPanelIds;

static void lockByForce(SystemUnlockingTypes system) {
    Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemsForcedLocked.push_back(system);
}

TEST(WumblesFlow, TuppetIsAnnouncedFoundRaisedAndClearsItsBell) {
    Driver game({.level = 3});
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto& reveals = game.record<MagicWumbleRevealAudioTriggerEvent>();
    const auto& abilities = game.record<AbilityResolvedEvent>();
    const auto& upgrades = game.record<UpgradedItemAnalyticEvent>();
    EXPECT_TRUE(game.service<MetaWumbleService>().CanGetNewWumblesFromNextLevel());
    playLevel(game);
    EXPECT_TRUE(std::ranges::any_of(screens.back().AllResults, [](const auto& result) {
        const auto* unlock = dynamic_cast<const RewardMetaWumbleUnlockResults*>(result.get());
        return unlock && unlock->WumbleID == wumbles::Tuppet && unlock->levelUnlocked == 4;
    }));

    GreedyPlayer player(game);
    const auto playUntil = [&](const char* what, double limit, const auto& isDone) {
        for (const double end = game.time() + limit; !isDone(); player.act()) {
            if (game.time() > end) game.fail(format("Played in vain for {}", what));
        }
    };
    playUntil("Tuppet", 120, [&] { return !reveals.empty(); });
    EXPECT_TRUE(wumbles::of(game, wumbles::Tuppet).IsOwned());
    playUntil("a merge that pays", 600, [&] { return !abilities.empty(); });
    EXPECT_EQ(abilities.front().HolderId, wumbles::Tuppet);

    playLevel(game);
    ASSERT_EQ(game.level(), 5);
    EXPECT_TRUE(std::ranges::count(upgrades, "magicWumble", &UpgradedItemAnalyticEvent::ObjectType) > 0);
    const auto firstBell = [&] { return game.service<MetaObstacleFactory>().MetaObstacles().front(); };
    playUntil("the bell", 600, [&] { return firstBell().IsRemoved; });
    const int level = wumbles::of(game, wumbles::Tuppet).WumbleLevel();
    game.restart();
    EXPECT_TRUE(firstBell().IsRemoved);
    EXPECT_EQ(wumbles::of(game, wumbles::Tuppet).WumbleLevel(), level);
    EXPECT_GE(level, 2);
}

TEST(WumblesFlow, TheTabLeadsThroughTheCollectionAndAnUpgrade) {
    using namespace wumbles;
    Player collector = player(9, {{Clovie, 1, 0}, {Tuppet, 3, 4}}, 150);
    collector.prepare = [](Scope&) { lockByForce(SystemUnlockingTypes::LTE); };
    Driver game(collector);
    game.account().UISaveData->Set(UISaveFlags::EnteredMagicWumbleScree, false);
    const auto& reports = game.record<UpgradedItemAnalyticEvent>();
    EXPECT_TRUE(game.service<MetaWumbleService>().ShouldShowNewWumbleHUDBadge());
    game.tap(HUD, "Tabs/Wumbles");
    game.waitFor(POPUP_LTE_INFO);
    EXPECT_FALSE(game.service<MetaWumbleService>().ShouldShowNewWumbleHUDBadge());
    game.back();
    game.tap(HUD, "Found/Tuppet");
    const PanelID info = MAGICWUMBLES_INFOPOPUP;
    EXPECT_TRUE(game.sees(info, "Previous/Face/End"));
    std::map<int, std::vector<std::string>> findable;  // names by unlock level
    std::vector<std::string> order, expected{"Clovie"};
    for (const auto& wumble : Asset<MetaWumbleSettings>("settings/collections/MetaWumbles")->AllMetaWumbles) {
        const bool canBeFound = !wumble->IsManualUnlocked && wumble->UnlockLevel <= game.level();
        if (canBeFound && wumble->Id != Tuppet && wumble->Id != Clovie)
            findable[wumble->UnlockLevel].push_back(wumble.name() + "?");
    }
    for (const auto& [level, names] : findable) expected.insert(expected.end(), names.begin(), names.end());
    while (order.size() < expected.size()) {
        game.tap(info, "Next");
        order.push_back(game.text(info, "Title") + (game.sees(info, "Popup/Find") ? "?" : ""));
    }
    EXPECT_EQ(order, expected);
    game.tap(info, "Next");
    EXPECT_TRUE(game.sees(info, "Popup/Lock"));
    game.tap(info, "Close");
    game.waitUntilGone(info);
    EXPECT_FALSE(game.sees(HUD, "Found/Clovie/Face/New"));

    game.tap(HUD, "Found/Tuppet");
    game.tap(info, "Buy");
    game.waitFor(MAGICWUMBLES_UPGRADE);
    EXPECT_EQ(game.text(MAGICWUMBLES_UPGRADE, "Level"), "Level 3");
    EXPECT_TRUE(game.sees(MAGICWUMBLES_UPGRADE, "Locked/Veil"));
    game.waitUntil("the treat", [&] { return game.sees(MAGICWUMBLES_UPGRADE, "Continue"); }, 5);
    EXPECT_EQ(game.text(MAGICWUMBLES_UPGRADE, "Level"), "Level 4");
    EXPECT_FALSE(game.sees(MAGICWUMBLES_UPGRADE, "Locked/Veil"));
    game.tap(*game.find(MAGICWUMBLES_UPGRADE, "Abilities").children().back());
    game.waitFor(MAGICWUMBLES_ABILITYINFOPOPUP);
    EXPECT_EQ(game.text(MAGICWUMBLES_ABILITYINFOPOPUP, "Title"), "Friendship");
    EXPECT_EQ(game.text(MAGICWUMBLES_ABILITYINFOPOPUP, "Meaning"), "Damage 24s: what a worker digs in that time.");
    EXPECT_TRUE(game.sees(MAGICWUMBLES_ABILITYINFOPOPUP, "Preview"));
    game.tap(MAGICWUMBLES_ABILITYINFOPOPUP, "Close");
    game.tap(MAGICWUMBLES_UPGRADE, "Continue");
    game.waitUntilGone(MAGICWUMBLES_UPGRADE);
    EXPECT_EQ(game.text(info, "Scene/Level"), "Level 4");
    game.picture("after");
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].UpgCost, (std::map<std::string, double>{{"shards", 4}, {"syrup", 145}}));
    EXPECT_EQ(reports[0].UpgEndLv, 4);

    game.backToLevel();
    game.tap(HUD, "Tabs/Wumbles");
    game.wait(1);
    EXPECT_FALSE(game.shows(POPUP_LTE_INFO));
    publish(GrantMetaWumbleEvent{"", {{Whisket, 5}}});
    EXPECT_TRUE(game.sees(HUD, "Found/Whisket"));
}

TEST(WumblesFlow, TheTabCountsWhatSyrupMakesPossible) {
    Driver game(wumbles::player(9, {{wumbles::Tuppet, 1, 20}}, 0));
    openWumbleTab(game);  // clears the badge for new Wumbles
    game.backToLevel();
    EXPECT_FALSE(game.sees(HUD, "Wumbles/Marks/Badge/Count"));
    game.grant(CurrencyTypes::Syrup, 1e4);
    EXPECT_EQ(game.text(HUD, "Wumbles/Marks/Badge"), "1");
}

TEST(WumblesFlow, WhatIsMissingCanBeBoughtButARefusedUpgradeIsNotCelebrated) {
    Driver game(wumbles::player(9, {{wumbles::Tuppet, 1, 1}}, 20));
    const auto& reports = game.record<UpgradedItemAnalyticEvent>();
    const auto& offers = game.record<UIShowNotEnoughResourcesPopupEvent>();
    game.grant(CurrencyTypes::Gem, 500);
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = wumbles::Tuppet});
    game.tap(MAGICWUMBLES_INFOPOPUP, "Buy");
    game.waitFor(POPUP_NOT_ENOUGH_RESOURCES);
    game.back();
    game.waitUntilGone(POPUP_NOT_ENOUGH_RESOURCES);
    publish(MissingResourcesPurchasedEvent{offers.back().Asker});
    EXPECT_FALSE(game.shows(MAGICWUMBLES_UPGRADE));
    EXPECT_TRUE(reports.empty());

    game.tap(MAGICWUMBLES_INFOPOPUP, "Buy");
    game.waitFor(POPUP_NOT_ENOUGH_RESOURCES);
    game.picture("missing");
    const double gems = game.wallet(CurrencyTypes::Gem);
    const MetaWumbleInstance& tuppet = wumbles::of(game, wumbles::Tuppet);
    ASSERT_GT(tuppet.GetMissingMetaWumblesToUpgrade(), 0);
    const auto& prices = game.service<GemPrices>();
    const int price =
        prices.CalculateGemCostForMetaWumbles(tuppet.Data.RarityType, tuppet.GetMissingMetaWumblesToUpgrade()) +
        prices.CalculateGemCostForElixirs(CurrencyTypes::Syrup, tuppet.GetMissingCurrencyToUpgrade());
    game.tap(POPUP_NOT_ENOUGH_RESOURCES, "Buy");
    game.waitFor(MAGICWUMBLES_UPGRADE);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems - price);
    EXPECT_EQ(tuppet.Amount(), 0);
    EXPECT_EQ(wumbles::of(game, wumbles::Tuppet).WumbleLevel(), 2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Syrup), 0);
}

TEST(WumblesFlow, AnUnknownWumbleOpensNothingAndAnUnknownPreviewStaysHidden) {
    Driver game({.level = 4});
    game.expectError("Could not find Meta WumbleID 7");
    game.expectError("Could Not Find Matching Meta Obstacle");
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = 7});
    publish(UIShowMetaWumbleUpgradePopupEvent{.WumbleID = 7});
    publish(UIShowMagicObstaclePopupEvent{{3, 3}});
    const auto activation =
        MakeResults<RewardMetaWumbleActivationResults>(std::make_shared<RewardMetaWumbleActivation>());
    activation->MetaWumbleActivated = 7;
    EXPECT_EQ(game.whatIsHeld(), "");
    publish(UIShowMultiRewardPopupEvent{.AllResults = {activation}});
    game.backToLevel();
    publish(UIShowAbilityInfoPopupEvent{.Title = LocID("Wumble_Tuppet"),
                                        .Description = LocID("Wumble_Tuppet_About"),
                                        .UrlAddress = "https://nowhere.example/film"});
    game.waitFor(MAGICWUMBLES_ABILITYINFOPOPUP);
    EXPECT_FALSE(game.sees(MAGICWUMBLES_ABILITYINFOPOPUP, "Preview"));
}

TEST(WumblesFlow, TheBellOfAnEventsPrizeNamesTheEvent) {
    Player player = wumbles::player(5, {}, 0);
    player.prepare = [](Scope&) {
        Asset<LevelLayout>("levels/main/Level05")->MetaObstacles[0].MetaObstacleIndex = 11;  // Twilick
    };
    Driver game(player);
    publish(UIShowMagicObstaclePopupEvent{game.service<MetaObstacleFactory>().MetaObstacles().front().IdPos()});
    EXPECT_EQ(game.text(MAGICWUMBLES_MAGICOBSTACLE, "Lock"), "Only in Liquorice Night");
}

TEST(WumblesFlow, ABellSaysWhatIsMissingAndBreaksAfterTheUpgrade) {
    Player player = wumbles::player(5, {{wumbles::Tuppet, 1, 2}}, 50);
    player.prepare = [](Scope&) { Asset<LevelLayout>("levels/main/Level05")->MetaObstacles[0].LevelIndex = 1; };
    Driver game(player);
    const auto& reports = game.record<MagicWumbleActiveEvent>();
    const auto bell = [&]() -> auto& { return game.service<MetaObstacleFactory>().MetaObstacles().front(); };
    const PanelID popup = MAGICWUMBLES_MAGICOBSTACLE;
    game.wait(1);
    game.picture("bell");
    const auto shows = [&](const char* pin) {
        return viewOver(bell().Model->object(), "Button").child(pin)->activeInHierarchy();
    };
    for (const double syrup : {50, 0, 50}) {
        game.grant(CurrencyTypes::Syrup, syrup - game.wallet(CurrencyTypes::Syrup));
        game.wait(1);
        EXPECT_EQ(shows("Ready"), syrup > 0);
        EXPECT_EQ(shows("Waiting"), syrup == 0);
    }
    tapBell(game, bell());
    game.waitFor(popup);
    EXPECT_TRUE(game.sees(popup, "IsAwake/Tick"));
    EXPECT_FALSE(game.sees(popup, "HasLevel/Tick") || game.sees(popup, "Activate"));
    game.tap(popup, "Buy");
    game.wait(4);
    game.tap(MAGICWUMBLES_UPGRADE, "Continue");
    game.tap(popup, "Activate");

    game.wait(0.5);
    game.kill();  // while the bell's activation is playing
    game.start();
    ASSERT_FALSE(bell().IsRemoved);
    tapBell(game, bell());
    EXPECT_FALSE(game.shows(popup));
    game.waitUntil("the bell to break", [&] { return bell().IsRemoved; }, 10);
    EXPECT_ANY_THROW(viewOver(bell().Model->object(), "Button")) << "its button has stayed";
    game.kill();  // before the bell's prize has dropped
    game.start();
    game.wait(1.5);
    game.picture("broken");
    EXPECT_FALSE(game.service<ObstacleFactory>().IsObstacleActive(bell().IdPos()));
    EXPECT_FALSE(game.service<MetaObstacleFactory>().AnyObstacleAccessible());
    EXPECT_EQ(reports.back().ActiveParameters.abilityData["wumbleLevel"].asInteger(), 2);
    const auto pickups = [&] {
        const auto isPrize = [](const auto& lying) { return lying->CurrencyType() != CurrencyTypes::BattlePassPoints; };
        return size_t(std::ranges::count_if(game.service<LevelCurrencyFactory>().Instances(), isPrize)) +
               game.service<LevelChestFactory>().Instances().size();
    };
    EXPECT_EQ(pickups(), 1u);
    game.restart();
    EXPECT_TRUE(bell().IsRemoved);
    EXPECT_EQ(pickups(), 1u);
}

TEST(WumblesFlow, GemsBuyWhatWasAskedForLastAndNothingThatWasLetGo) {
    Player player = wumbles::player(5, {{wumbles::Tuppet, 1, 20}, {wumbles::Clovie, 3, 20}});
    player.prepare = [](Scope&) { Asset<LevelLayout>("levels/main/Level05")->MetaObstacles[0].LevelIndex = 1; };
    Driver game(player);
    game.grant(CurrencyTypes::Gem, 5000);
    tapBell(game, game.service<MetaObstacleFactory>().MetaObstacles().front());
    game.tap(MAGICWUMBLES_MAGICOBSTACLE, "Buy");
    game.tap(POPUP_NOT_ENOUGH_RESOURCES, "Close");
    game.tap(MAGICWUMBLES_MAGICOBSTACLE, "Pair/Card");
    game.tap(MAGICWUMBLES_INFOPOPUP, "Next");
    game.tap(MAGICWUMBLES_INFOPOPUP, "Buy");
    game.tap(POPUP_NOT_ENOUGH_RESOURCES, "Buy");
    EXPECT_EQ(wumbles::of(game, wumbles::Tuppet).WumbleLevel(), 1);
    EXPECT_EQ(wumbles::of(game, wumbles::Clovie).WumbleLevel(), 4);
}

TEST(WumblesFlow, EachBellOfALevelBreaksWhateverBecomesOfItsMoment) {
    Player player = wumbles::player(1, {{wumbles::Tuppet, 1}});
    player.content = oneLevel("");
    player.content["levels/Only.json"] = R"({"type": "LevelLayout", "Map": ["#EEEEE#", "#EEEEE#", ".b...b.", "......."],
        "Legend": {"#": {"Barrier": {}}, "b": {"MetaObstacle": {}},
                   "E": {"Gate": {"Size": {"x": 5, "z": 2}, "GateVariation": "EndOfLevel", "IsFinalGate": true}}}})";
    Driver game(player);
    game.expectError("[MagicObstacleActivation]");
    game.find(POPUP_ABILITY_ACTIVATION, "Wumble").destroy();  // so the popup cannot show it
    const auto& bells = game.service<MetaObstacleFactory>().MetaObstacles();
    ASSERT_EQ(bells.size(), 2u);
    for (const MetaObstacleInstance& bell : bells) {
        game.wait(1);
        const uint64_t deeds = game.account().SaveVersion->SaveNumber;
        game.service<MagicObstacleActivation>().Activate(bell, wumbles::of(game, wumbles::Tuppet));
        game.waitUntil("the bell to break", [&] { return bell.IsRemoved; }, 10);
        game.wait(1);
        EXPECT_GT(game.account().SaveVersion->SaveNumber, deeds) << "the player has done something";
    }
}

TEST(WumblesFlow, ATouchOfABellOutOfReachSaysSo) {
    Driver game(wumbles::player(16, {{wumbles::Clovie, 2}}));
    game.tap(game.service<MetaObstacleFactory>().MetaObstacles().front().IdPos());
    game.waitFor(MAGICWUMBLES_MAGICOBSTACLE);
    EXPECT_TRUE(game.sees(MAGICWUMBLES_MAGICOBSTACLE, "TooFar"));
    EXPECT_FALSE(game.sees(MAGICWUMBLES_MAGICOBSTACLE, "Activate"));
}

TEST(WumblesFlow, ABellHasItsButtonAsSoonAsItIsDugFree) {
    Driver game(wumbles::player(16, {}));
    const auto hasButton = [&] {
        const auto& bell = game.service<MetaObstacleFactory>().MetaObstacles().front();
        return std::ranges::any_of(viewOver(bell.Model->object(), "Button").children(), &SceneObject::active);
    };
    EXPECT_FALSE(hasButton());
    game.service<ObstacleFactory>().DestroyObstacle({0, 2});
    game.wait(0.5);
    EXPECT_TRUE(hasButton());
}

TEST(WumblesFlow, OneThatSleepsLeadsToWhereItIsFound) {
    const PanelID info = MAGICWUMBLES_INFOPOPUP;
    // The shop sells magic chests from level 6 on, or after the tutorial about the first one that the player digs out.
    for (const auto [level, place, state] : {std::tuple(5, "Find it in the quarry", GameStateTypes::MainGameplay),
                                             std::tuple(6, "Find it in the shop", GameStateTypes::Store)}) {
        Driver game(wumbles::player(level, {}));
        game.wait(1);
        const GridVector bell = game.service<MetaObstacleFactory>().MetaObstacles().front().IdPos();
        publish(UIShowMagicObstaclePopupEvent{bell});
        game.tap(MAGICWUMBLES_MAGICOBSTACLE, "Card");
        EXPECT_EQ(game.text(info, "Find"), place);
        game.tap(info, "Find");
        game.wait(1);
        EXPECT_EQ(game.topPanel(), HUD) << "no popup covers it";
        EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), state);
    }
    Driver game(eventPlayer(liquoriceOpens));
    game.wait(3);
    game.backToLevel();
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = wumbles::Twilick});
    game.waitFor(info);
    game.picture("event");
    EXPECT_TRUE(game.sees(info, "Scene/Event"));
    EXPECT_TRUE(game.text(info, "Find").find("24") != std::string::npos) << "the flags that wake it";
    game.tap(info, "Find");
    game.wait(1);
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::LTE);
}

// Both abilities rarely trigger by chance, but the player should see a new ability at once.
TEST(WumblesFlow, AnAbilityShowsItselfAtTheFirstOccasionAfterWakingOrUnlocking) {
    AbilityQuarry game({{"Tuppet", 3}});
    publish(GrantMetaWumbleEvent{"", {{wumbles::Tuppet, 4}, {wumbles::Whisket, 5}}});
    game.grant(CurrencyTypes::Syrup, 145);
    publish(UpgradeMetaWumbleEvent{.MetaWumbleID = wumbles::Tuppet});
    game.merge();
    game.wait(5);
    EXPECT_EQ(game.timesResolved("Friendship"), 1);
    game.automateBuilding();
    game.upgradeToMilestone();
    game.wait(5);
    EXPECT_GE(game.timesResolved("Goad"), 1);
}

TEST(WumblesFlow, AMonkeyWithAllOfThemBreaksNothing) {
    std::vector<MetaWumbleSaveData> held;
    for (int id = 1501; id <= 1511; ++id) held.push_back({id, 3, 30});
    Driver game(wumbles::player(23, held, 5000));
    openWumbleTab(game);
    Monkey(game, 11).play(250);
}

// The collector's Wumbles have the levels that a player can reach with chests by level 14 of the campaign.
TEST(LongWumbles, MakeALevelAtMostAThirdFaster) {
    using namespace wumbles;
    const Player collector = player(
        14,
        {{Tuppet, 5}, {Clovie, 5}, {Whisket, 4}, {Snoozel, 4}, {Cracknel, 4}, {Dunket, 3}, {Ribbin, 2}, {Sorbie, 1}});
    Player without = collector;
    without.prepare = [](Scope&) { lockByForce(SystemUnlockingTypes::MetaWumbles); };
    // Averages several runs, because luck alone can make a run 20 % longer or shorter.
    const auto secondsFor = [](Player who) {
        constexpr uint32_t runs = 3;
        double seconds = 0;
        for (who.seed = 1; who.seed <= runs; ++who.seed) {
            Driver game(who);
            seconds += playLevel(game).seconds();
        }
        return seconds / runs;
    };
    const double alone = secondsFor(without), helped = secondsFor(collector);
    std::cout << format("{:.0f} s without Wumbles, {:.0f} s with them", alone, helped) << std::endl;
    EXPECT_GT(helped, alone * 2 / 3);
}

TEST(WumblesFlow, EachAbilityShowsItsPreview) {
    Driver game({.level = 4});
    const auto& elements = game.service<GlobalElementRegister>();
    for (const MetaWumbleData* wumble : elements.ForRegisteredAssetsOfType<MetaWumbleData>()) {
        for (const UnlockableAbility& slot : wumble->Abilities) {
            publish(UIShowAbilityInfoPopupEvent{.Title = slot.Ability->Title,
                                                .Description = slot.Ability->Description,
                                                .UrlAddress = slot.AbilityPreviewURL});
            game.waitFor(MAGICWUMBLES_ABILITYINFOPOPUP);
            EXPECT_TRUE(game.sees(MAGICWUMBLES_ABILITYINFOPOPUP, "Preview")) << slot.Ability->ToString();
            for (const char* moment : {"-cast", "-done"}) {
                game.wait(0.9);
                game.picture(slot.Ability->Id.ToString() + moment);
            }
            game.tap(MAGICWUMBLES_ABILITYINFOPOPUP, "Close");
            game.waitUntilGone(MAGICWUMBLES_ABILITYINFOPOPUP);
        }
    }
}
