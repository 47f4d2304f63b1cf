#include <gtest/gtest.h>

#include <set>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "analytics/api/MiniGameAnalyticsEvent.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/SaveVersion.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/gates/GateInstance.h"
#include "level/ui/floating_views.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/runner_player.h"
#include "player/greedy_player.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/cards/CardService.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/ui/screen/reward_screen.h"
#include "support/ads.h"
#include "support/disk_history.h"

namespace {
constexpr PanelID dropHud = TollmarkPanelIds::MINIGAME_JUBBLEDROP_HUD;

// An amount of elixir, and a number of card copies.
using Winnings = std::pair<int, int>;
Winnings winningsOf(const Driver& game, Winnings before = {}) {
    int cards = 0;
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) cards += card->CardAmount();
    return {int(game.wallet(CurrencyTypes::Elixir)) - before.first, cards - before.second};
}

// Gives one copy of each card that can be found at this level.
void ownAllCards(Driver& game) {
    for (const CardInstance* card : game.service<CardService>().GetAllCards()) {
        if (card->UnlockLevel() <= game.level() && !card->IsManuallyUnlocked())
            publish(GrantCardsEvent{{{card->CardID(), 1}}});
    }
}

TEST(MiniGames, TheBoardAfterALevelPaysWhatItsCountersShow) {
    Driver game;
    ownAllCards(game);
    const Winnings before = winningsOf(game);
    const auto& reports = game.record<MiniGameAnalyticsEvent>();
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    const auto& counts = game.record<JDTimerCountingEvent>();
    const auto& goes = game.record<JDTimerGoEvent>();
    publish(GateOpenedEvent{.IsFinalGate = true});
    JDManager& board = waitForBoard(game);
    EXPECT_EQ(counts.size(), 3u);
    EXPECT_EQ(goes.size(), 1u);
    EXPECT_EQ(game.service<GameStateService>().CurrentGameState(), GameStateTypes::MiniGame_JubbleDrop);
    holdCartAt(5);  // above the gate that pays a prize
    game.wait(0.5);
    playBoardWell(game);
    game.wait(2);
    game.picture("BoardWon");
    const Winnings shown{std::stoi(game.text(dropHud, "Elixir/Amount")), std::stoi(game.text(dropHud, "Cards/Amount"))};
    EXPECT_EQ(shown, Winnings(50, 16));
    EXPECT_EQ(game.text(dropHud, "Points"), format("{}", board.TotalPoints));
    EXPECT_EQ(winningsOf(game, before), shown);

    game.tap(dropHud, "Continue");
    ASSERT_EQ(screens.size(), 1u);
    EXPECT_TRUE(screens[0].HasAdOffer);
    const auto& chest = dynamic_cast<const ChestRewardResults&>(*screens[0].AllResults.at(0));
    EXPECT_EQ(*chest.CurrencyRewards.Find(CurrencyTypes::Elixir), 50);
    EXPECT_EQ(chest.CardRewards.Find(CardRarityTypes::Common)->at(0).Id, "FudgeCard");
    game.backToLevel();
    EXPECT_EQ(game.level(), 2);
    EXPECT_FALSE(game.shows(dropHud));
    game.restart();
    EXPECT_EQ(winningsOf(game, before), shown);

    std::string stages;
    for (const MiniGameAnalyticsEvent& each : reports) stages += each.MinigameStatus + " ";
    EXPECT_EQ(stages, "ENTRY STARTED COMPLETED EXIT ");
    EXPECT_EQ(reports[2].Parameters["sourceMapID"].asText(), "MainGame_1");
    EXPECT_EQ(reports[2].Summary["PlayerActivations"], Json(40));
}

// A mini-game pays no less than `least`, even if the player leaves it or loses the crowd.
TEST(MiniGames, PayTheirLeastHoweverTheyGo) {
    const struct {
        const char *settings, *source;
        Winnings least;
        bool isPrizeOff = false;  // whether operators have disabled the card that the first board guarantees
    } cases[] = {{"minigames/boards/Board1", "minigameReward|JubbleDrop", {40, 4}},
                 {"minigames/boards/Board1", "minigameReward|JubbleDrop", {40, 4}, true},
                 {"minigames/boards/Board2", "minigameReward|JubbleDrop", {10, 8}},
                 {"minigames/tracks/Track3", "minigameReward|RevUvoduzu", {10, 8}}};
    for (const auto& [settings, source, least, isPrizeOff] : cases) {
        SCOPED_TRACE(settings);
        Driver game({.prepare = [isOn = !isPrizeOff](Scope&) {
            Asset<CardData>("GameData/rewards/cards/FudgeCard")->Enabled = isOn;
        }});
        ownAllCards(game);
        const Winnings before = winningsOf(game);
        const auto& claims = game.record<ClaimAnalyticEvent>();
        enterMiniGame(game, settings);
        game.backToLevel();  // finishes the game with one coin, or with a crowd of one
        ASSERT_FALSE(claims.empty());
        EXPECT_EQ(claims[0].ClaimSource, source);
        EXPECT_EQ(claims[0].Rewards["value"], Json(double(least.first)));
        EXPECT_EQ(winningsOf(game, before), least);
    }
}

TEST(MiniGames, EndAlsoWhenOperatorsHaveTakenAPrizeAway) {
    for (const auto& [settings, profile] :
         {std::pair("minigames/boards/Board6", "BoardPrizes2"), {"minigames/tracks/Track4", "TrackPrizes4"}}) {
        SCOPED_TRACE(settings);
        Driver game({.prepare = [name = profile](Scope&) {
            ApplyChangesFromJson(format(R"({{"{}": [{{"Key": "Rewards", "NestedChanges": [
                {{"Key": "2", "NestedChanges": [{{"Key": "Reward", "Value": "null"}}]}}]}}]}})",
                                        name));
        }});
        game.expectError("there is no Reward for");
        enterMiniGame(game, settings);
        game.wait(5);
        playMiniGame(game);
    }
}

TEST(MiniGames, TheCountersOfALostBoardRiseToWhatIsPaid) {
    for (const auto& [settings, points, paid] : {std::tuple("minigames/boards/Board1", 0, Winnings(40, 4)),
                                                 {"minigames/boards/Board2", 0, Winnings(10, 8)},
                                                 {"minigames/boards/Board2", 60, Winnings(10, 8)}}) {
        Driver game;
        enterMiniGame(game, settings);
        JDManager& board = waitForBoard(game);
        board.SetPoints(points);
        board.OnPointsIncreased(points);
        game.wait(0.5);
        board.BallsRemaining = 0;
        game.wait(0.6);
        game.picture("BoardLost");
        game.wait(2);
        EXPECT_EQ(
            Winnings(std::stoi(game.text(dropHud, "Elixir/Amount")), std::stoi(game.text(dropHud, "Cards/Amount"))),
            paid)
            << settings;
    }
}

TEST(MiniGames, TheNextLevelsCardAndTheGatesItemFollowTheChest) {
    Driver game({.level = 6});
    const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
    enterMiniGame(game, "minigames/boards/Board2");
    game.waitFor(dropHud);
    game.service<SystemUnlockingService>().BlockRemoteLockingFeatures = true;
    game.backToLevel();
    ASSERT_EQ(screens.size(), 1u);
    std::vector<RewardTypes> kinds;
    for (const auto& each : screens[0].AllResults) kinds.push_back(each->RewardGiven->RewardType());
    EXPECT_EQ(kinds, (std::vector{RewardTypes::Chest, RewardTypes::Consumable, RewardTypes::CardUnlocking,
                                  RewardTypes::MetaWumbleUnlock}));
    EXPECT_EQ(dynamic_cast<const CardUnlockingRewardResults&>(*screens[0].AllResults.at(2)).levelUnlocked, 7);
}

TEST(MiniGames, WhatFollowsTheChestIsAlsoShownToWhoeverClosesTheWindow) {
    using enum RewardTypes;
    for (const bool isOver : {false, true}) {
        SCOPED_TRACE(isOver ? "at \"Well done!\"" : "in play");
        Driver game({.level = 6});
        game.service<SystemUnlockingService>().BlockRemoteLockingFeatures = true;
        const auto bone = MakeResults<CurrencyRewardResults>(std::make_shared<RewardCurrency>(CurrencyTypes::Gem, 5));
        bone->Amount = 5;
        publish(LoadMiniGameEvent{{.BaseMiniGameSettings = Asset<BaseMiniGameSettings>("minigames/boards/Board2"),
                                   .WonAtLastGate = {bone},
                                   .EndsLevel = true}});
        waitForBoard(game);
        if (isOver) currentBoard()->TriggerEndGame();
        game.wait(1);

        const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
        game.restart();
        game.backToLevel();
        ASSERT_EQ(screens.size(), 1u);
        std::multiset<RewardTypes> kinds;
        for (const auto& each : screens[0].AllResults) kinds.insert(each->RewardGiven->RewardType());
        for (const RewardTypes kind : {Consumable, CardUnlocking, MetaWumbleUnlock}) EXPECT_EQ(kinds.count(kind), 1u);
        EXPECT_EQ(kinds.count(DirectCurrency), isOver ? 1 : 2) << "the bone's gems, and elixir outside its chest";
        game.restart();
        game.backToLevel();
        EXPECT_EQ(screens.size(), 1u);
    }
}

// The first board guarantees 40 elixir and 4 cards. The second guarantees its first two prizes, whose amounts depend on
// the level.
TEST(MiniGames, WhoeverIsKilledHasWhatWasWonByThenOrAllOnce) {
    const struct {
        int level;
        const char* board;
        int points;
        bool isOver;
        Winnings kept;
        int found = 0;  // how often the profile's first prize was found during the game
    } cases[] = {
        {1, "Board1", 0, false, {40, 4}},      {1, "Board1", 170, false, {40, 16}}, {1, "Board2", 0, false, {10, 8}},
        {1, "Board2", 140, false, {20, 8}},    {1, "Board2", 999, true, {40, 16}},  {6, "Board2", 999, true, {140, 36}},
        {1, "Board2", 140, false, {40, 8}, 2},
    };
    for (const auto& [level, board, points, isOver, kept, found] : cases) {
        SCOPED_TRACE(format("{} at level {} with {} points", board, level, points));
        Driver game({.level = level});
        ownAllCards(game);
        const Winnings before = winningsOf(game);
        publish(GateOpenedEvent{.IsFinalGate = true});
        game.waitUntil("the mini-game", [] { return ServiceUtilities::TryGetServiceItem<MiniGameManager>(); });
        for (int tries = 0; tries < 3; ++tries) enterMiniGame(game, format("minigames/boards/{}", board));
        game.waitFor(dropHud);

        // No save at the end of the mini-game may contain prizes that are both paid and still owed, because any save
        // may be the last one before a kill.
        const auto& owed = game.account().MainCampaignData->CurrentLevelState->MissingRewardsFromMiniGame;
        currentBoard()->SetPoints(points);
        for (int i = 0; i < found; ++i)
            currentBoard()->AddRewardCollected(*currentBoard()->GameSettings().RewardProfile->Rewards[0].Reward, {});
        game.wait(1);
        const DateTime saved = game.account().SaveVersion->LastSaved;
        auto check = [&](const SaveGameEvent&) {
            EXPECT_TRUE(owed.empty() || game.account().SaveVersion->LastSaved == saved);
        };
        if (isOver) {
            const MessageListener<SaveGameEvent, decltype(check)> listening(check);
            currentBoard()->TriggerEndGame();
        }
        game.wait(1);
        game.kill();
        for (int starts = 0; starts < 2; ++starts) {
            const auto& screens = game.record<UIShowMultiRewardPopupEvent>();
            starts ? game.restart() : game.start();
            game.backToLevel();
            EXPECT_EQ(screens.size(), starts == 0) << "what was owed is shown, and what was paid unseen";
            if (!starts && !isOver && !screens.empty())
                EXPECT_EQ(screens[0].SourceName, LocID("RewardScreen_MiniGame")) << "it says what pays";
            EXPECT_EQ(game.level(), level + 1);
            EXPECT_EQ(winningsOf(game, before), kept);
        }
    }
}

// If the player closes the window between the fade to white and the mini-game's first save, the gate can be opened
// again. After that save, the prizes are owed.
TEST(MiniGames, WhoeverClosesTheWindowAfterTheCelebrationLosesNothing) {
    Driver game;
    const double before = game.wallet(CurrencyTypes::Elixir);
    int closings = 0;
    for (; game.level() == 1; ++closings) {
        ASSERT_EQ(game.wallet(CurrencyTypes::Elixir), before);
        const auto& ends = game.record<LoadMiniGameEvent>();
        publish(GateOpenedEvent{.IsFinalGate = true});
        game.waitUntil("the white", [&] { return !ends.empty(); });
        game.wait(0.4 * closings);
        game.restart();
        game.backToLevel();
    }
    EXPECT_GT(closings, 2);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), before + 40);
}

// Items belong to the campaign in which they are won.
TEST(MiniGames, TheGatesItemIsPaidOrOwedAlsoInAnEvent) {
    const ElementId skip(41010);
    for (const bool isInEvent : {false, true}) {
        for (const bool isOver : {false, true}) {
            SCOPED_TRACE(format("in an event: {}, over: {}", isInEvent, isOver));
            Driver game(eventPlayer());
            if (isInEvent) enterEvent(game);
            game.backToLevel();
            const int before = game.service<InventoryService>().CountOf(skip);
            enterMiniGame(game, "minigames/boards/Board2");
            game.waitFor(dropHud);
            const auto& owedAtHome = game.account().MainCampaignData->CurrentLevelState->MissingRewardsFromMiniGame;
            EXPECT_EQ(owedAtHome.empty(), isInEvent);
            if (isOver) currentBoard()->TriggerEndGame();
            game.wait(1);
            game.kill();
            game.start();
            game.backToLevel();
            EXPECT_EQ(game.service<InventoryService>().CountOf(skip), before + 2);
        }
    }
}

// Plays from the last gate of the second level into the third level, with two deaths in the mini-game. Then starts the
// game from each state that was on disk during that time.
TEST(MiniGames, KilledInAnyFrameThePlayerHasTheGateStillToOpenOrTheOwedPrizesOrAll) {
    constexpr PanelID runHud = TollmarkPanelIds::MINIGAME_REVUVODUZU_HUD;
    Driver game({.level = 2});
    ownAllCards(game);
    const Winnings before = winningsOf(game);
    publish(SaveGameEvent{.ForceSave = true});
    game.frame();

    DiskHistory disk(game);
    publish(GateOpenedEvent{.IsFinalGate = true});
    game.waitUntil("the track", [] { return currentRun() && currentRun()->GameStarted(); });
    for (int deaths = 0; deaths < 2; ++deaths) {
        const Ref<RevUvoduzuMinigameManager> run = currentRun();
        run->TriggerDeath();
        game.waitUntil("the next try", [&] { return !run && currentRun() && currentRun()->GameStarted(); });
    }
    currentRun()->Player().AddNewUnits(99, false);
    skipToTheChest();
    game.waitUntil("the end", [&] { return game.canTap(runHud, "Continue"); });
    const Winnings all = winningsOf(game, before);
    game.tap(runHud, "Continue");
    game.waitUntil("the rewards", [&] { return game.shows(TollmarkPanelIds::POPUP_MULTIREWARDS); });
    game.backToLevel();

    std::vector<Winnings> found;
    for (const DiskHistory::Files& state : disk.finish()) {
        game.kill();
        disk.restore(state);
        game.start();
        game.backToLevel();
        if (found.empty() && game.level() == 2) continue;
        EXPECT_EQ(game.level(), 3);
        if (found.empty() || found.back() != winningsOf(game, before)) found.push_back(winningsOf(game, before));
    }
    EXPECT_EQ(found, (std::vector{Winnings(all.first / 4, all.second / 2), all}));
}

TEST(MiniGames, TheSwitchTurnsABoardIntoItsTrackUnlessThatIsRefused) {
    Driver game;
    game.service<ConfigService>().GetGlobalConfig<GlobalRewardedMiniGameSettings>().UseRevUvoduzu = true;
    enterMiniGame(game, "minigames/boards/Board2");
    EXPECT_EQ(waitForTrack(game).Track().name(), "Track2");
    publish(LoadMiniGameEvent{{.BaseMiniGameSettings = Asset<BaseMiniGameSettings>("minigames/boards/Board2")}, true});
    EXPECT_EQ(waitForBoard(game).GameSettings().name(), "Board2");
}

TEST(MiniGames, TheBackKeyAndAMinimisedWindowLeaveTheGameAsItIs) {
    Driver game;
    const auto& goes = game.record<JDTimerGoEvent>();
    enterMiniGame(game, "minigames/boards/Board1");
    const Ref<JDManager> board = &waitForBoard(game);
    for (int presses = 0; presses < 2; ++presses) {
        game.back();
        game.wait(1);
    }
    game.pause(TimeSpan::FromMinutes(20));
    game.wait(6);
    ASSERT_TRUE(board);
    EXPECT_EQ(game.topPanel(), dropHud);
    EXPECT_EQ(goes.size(), 1u);

    board->TriggerEndGame();
    game.wait(4);
    game.tap(dropHud, "Continue");
    tapForVideo(game);
    watchAd(game);
    game.pause(TimeSpan::FromMinutes(20));
    game.wait(6);
    EXPECT_EQ(game.topPanel(), TollmarkPanelIds::POPUP_MULTIREWARDS) << "also after a video";
}

TEST(MiniGames, OneWhosePrizesCannotBeShownLeadsOnToTheLevel) {
    Driver game({.content = {{"panels/Popups/MultiRewards.json", "{}"}}});
    game.expectError("Popups/MultiRewards");
    enterMiniGame(game, "minigames/boards/Board1");
    waitForBoard(game).TriggerEndGame();
    game.wait(4);
    game.tap(dropHud, "Continue");
    game.waitFor(TollmarkPanelIds::HUD);
}

TEST(MiniGames, NoMoreIsOwedThanTheProfileHas) {
    Driver game;
    game.service<ConfigService>().GetGlobalConfig<GlobalRewardedMiniGameSettings>().RewardsToGiveIfExited = 99;
    const double before = game.wallet(CurrencyTypes::Elixir);
    enterMiniGame(game, "minigames/boards/Board2");
    game.waitFor(dropHud);
    game.restart();
    game.backToLevel();
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), before + 40);
}

TEST(MiniGames, OneThatCannotStartLeadsOnToTheLevel) {
    Driver game(
        {.content = {{"minigames/Broken.json",
                      R"({"type": "BaseMiniGameSettings", "MiniGameManager": "minigames/jubbledrop/DropManager"})"}}});
    game.expectError("cannot start: none is named");
    game.expectError("cannot start: minigames/Broken is no board");
    for (const auto& settings : {Asset<BaseMiniGameSettings>(), Asset<BaseMiniGameSettings>("minigames/Broken")}) {
        publish(LoadMiniGameEvent{{.BaseMiniGameSettings = settings}});
        game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
        game.backToLevel();
    }
}

// Starts without a save, and plays the first two levels.
TEST(MiniGames, TheBoardAndTheTrackFollowTheFirstTwoLevels) {
    using namespace TollmarkPanelIds;
    Driver game({.isNew = true});
    GreedyPlayer player(game);
    player.leavesLevels = false;
    Winnings atTheEnd;
    for (const PanelID hud : {dropHud, MINIGAME_REVUVODUZU_HUD}) {
        const auto gate = [&] { return game.service<GateFactory>().NextGate(); };
        while (!(gate()->IsFinalGate() && gate()->ReadyToOpen() &&
                 game.service<GateController>().CanOpenGate(gate()->IdPos()))) {
            ASSERT_LT(game.time(), 3600);
            player.act();
        }
        game.wait(1);
        tapView(game, viewOverGate(game, gate()->IdPos(), "Marker"));
        game.tap(POPUP_ENDLEVEL_ACTIVATE, "Activate");
        game.wait(0.5);
        if (game.shows(POPUP_UNCLAIMEDREWARDS)) game.tap(POPUP_UNCLAIMEDREWARDS, "Leave");
        game.waitFor(hud);
        ownAllCards(game);
        const Winnings before = winningsOf(game);
        if (hud == dropHud) {
            waitForBoard(game);
            playBoardWell(game);
        } else {
            runTheBestWay(game);
        }
        game.wait(4);
        const Winnings shown{std::stoi(game.text(hud, "Elixir/Amount")), std::stoi(game.text(hud, "Cards/Amount"))};
        EXPECT_GT(shown.second, 0);
        EXPECT_EQ(winningsOf(game, before), shown);
        game.tap(hud, "Continue");
        game.backToLevel();
        atTheEnd = winningsOf(game);
    }
    game.restart();
    EXPECT_EQ(game.level(), 3);
    EXPECT_EQ(winningsOf(game), atTheEnd);
}

TEST(MiniGames, ThePreviewNamesWhatIsPlayed) {
    Driver game;
    const Asset<BaseMiniGameSettings> paired("minigames/boards/Board1"), single("minigames/boards/Board2"),
        run("minigames/tracks/Track1");
    ConfigService& config = game.service<ConfigService>();
    auto& global = config.GetGlobalConfig<GlobalRewardedMiniGameSettings>();
    global.MiniGameVariantSettings.resize(1);
    EXPECT_EQ(MiniGameToBePlayed(paired, config), MiniGameTypes::JubbleDrop);
    EXPECT_EQ(MiniGameToBePlayed(run, config), MiniGameTypes::RevUvoduzu);
    global.UseRevUvoduzu = true;
    EXPECT_EQ(MiniGameToBePlayed(paired, config), MiniGameTypes::RevUvoduzu);
    EXPECT_EQ(MiniGameToBePlayed(single, config), MiniGameTypes::JubbleDrop);
}

}  // namespace
