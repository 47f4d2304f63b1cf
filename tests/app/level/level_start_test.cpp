#include "app/api/GameModeMessages.h"
#include "app/level/campaign_game.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeService.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/input/InputService.h"
#include "support/heard.h"

TEST(LevelStart, GivesANewPlayerGoldForTheFirstWorkers) {
    CampaignGame game;
    const auto& started = game.record<LevelStartedEvent>();
    const auto& granted = game.record<GrantCurrencyEvent>();
    for (const bool isFirst : {true, false}) {
        game.start();
        ASSERT_EQ(started.size(), isFirst ? 1u : 2u);
        EXPECT_EQ(started.back().levelId, "First");
        EXPECT_EQ(started.back().FirstTime, isFirst);
        const auto& generators = game.service<IncomeGeneratorFactory>();
        EXPECT_GT(generators.CurrentTotalIncomePerSecond(), 1.6) << "the first worker can be hired at once";
        if (isFirst) {
            EXPECT_EQ(granted[0].Amount, 5 * generators.CurrentTotalIncomePerSecond());
        }
        EXPECT_EQ(*InputService::BlockTouchInputs, 0);
        EXPECT_EQ(*InputService::BlockButtonInputs, 0);
        game.close();
    }
}

TEST(LevelStart, FindsTheLevelToPlay) {
    const struct {
        const char *saved, *played;
        bool isCompleted, isNew;
    } cases[] = {
        {"First", "First", false, false},      {"First", "Second", true, true},    {"Third", "Third", true, false},
        {"OldSecond", "Second", false, false}, {"OldSecond", "Third", true, true}, {"Gone", "First", false, true},
        {"Gone", "First", true, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(format("{} {}", each.saved, each.isCompleted));
        CampaignGame game;
        game.start();
        if (each.saved == std::string("Gone")) game.expectError("Can not find level Gone");
        game.campaign().CurrentMainLevelId = each.saved;
        game.campaign().CurrentLevelState->LevelCompleted = each.isCompleted;
        game.campaign().CurrentLevelState->RandomLevelSeed = 77;
        game.restart();
        EXPECT_EQ(game.campaign().CurrentMainLevelId, each.played);
        EXPECT_EQ(game.campaign().CurrentLevelState->RandomLevelSeed != 77, each.isNew);
    }
}

TEST(LevelStart, LetsInputGoWhenTheLevelCannotBeBuilt) {
    for (const auto& [name, text, problem] :
         {std::tuple("levels/MainLevels", R"({"type": "LevelLayoutSet", "levels": []})", "MainLevels has no levels"),
          {"levels/MainLevels", "{", "The campaign has no LevelLayoutSet"},
          {"levels/LevelKit", "{}", "'levels/LevelKit' has no LevelKit"}}) {
        CampaignGame game(ContentTexts{{name + std::string(".json"), text}});
        game.expectError(problem);
        if (text == std::string("{")) game.expectError("MainLevels");
        game.launch();
        game.wait(3);
        EXPECT_EQ(*InputService::BlockButtonInputs, 0);
        game.close();
    }
}

TEST(LevelStart, SettlesTheTimeAwayOnce) {
    const struct {
        double minutes;
        bool hasBoost, isNextLevel, catchesUp;
    } cases[] = {{29.9, true, false, false},
                 {30.1, true, false, true},
                 {30.1, false, false, false},
                 {30.1, true, true, false}};  // nobody has worked in the next level yet
    for (const auto& each : cases) {
        SCOPED_TRACE(format("{} {} {}", each.minutes, each.hasBoost, each.isNextLevel));
        CampaignGame game;
        game.start();
        game.frameSeconds = 1.0 / 60;
        game.campaign().VizeDozidSaveData->KingActive = each.hasBoost;
        publish(LoadMiningGameEvent());
        game.wait(1.3);  // until the old level has been destroyed
        game.campaign().LastSavedTime =
            game.service<TimeService>().Now() - TimeSpan::FromSeconds(each.minutes * 60 - 0.5);
        game.campaign().CurrentLevelState->LevelCompleted = each.isNextLevel;
        const Heard<TriggerTimeSkipEvent> skips;
        const Heard<UIShowVizeDozidCatchupSequenceEvent> catchUps;
        bool isSaved = false;
        auto look = [&](const UIShowVizeDozidCatchupSequenceEvent&) {
            isSaved = game.service<IPlayerDataService>().IsAllowedToSave();
        };
        const MessageListener<UIShowVizeDozidCatchupSequenceEvent, decltype(look)> looking(look);
        game.wait(5);
        EXPECT_FALSE(isSaved) << "what is neither then nor now";
        EXPECT_NEAR((game.service<TimeService>().Now() - game.now()).TotalSeconds(), 0, 0.2);
        EXPECT_EQ(skips.all.size() == 1, !each.catchesUp) << "a replay has one in each step";
        ASSERT_EQ(catchUps.all.size(), each.catchesUp ? 1u : 0u);
        if (each.catchesUp) {
            EXPECT_NEAR(catchUps.all[0].TotalSecondsToSkip, each.minutes * 60, 1);
            EXPECT_FALSE(catchUps.all[0].OnFinished) << "nobody waits for it any more";
        }
        EXPECT_TRUE(game.service<TimeService>().LevelClockRuns());
        game.backToLevel();  // closes the popup that welcomes the player back
        EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    }
}

// If the game is closed during the celebration, the final gate is open in the save, but the level is not completed.
// Opening the gate again must still complete the level.
TEST(LevelCompletion, CanBeReachedAgain) {
    const GateOpenedEvent lastGate{.Pos = {1, 1}, .IsFinalGate = true};
    CampaignGame game;
    const auto& celebrations = game.record<PlayEndLevelCelebrationEvent>();
    game.start();
    publish(GateOpenedEvent{.Pos = {1, 1}});
    EXPECT_EQ(celebrations.size(), 0u);
    publish(lastGate);
    publish(lastGate);
    EXPECT_EQ(celebrations.size(), 1u);
    EXPECT_FALSE(game.service<TimeService>().LevelClockRuns());
    publish(SaveGameEvent{.ForceSave = true});
    game.wait(0.1);
    game.restart();
    EXPECT_EQ(game.campaign().CurrentMainLevelId, "First");
    publish(lastGate);
    game.backToLevel();
    EXPECT_EQ(game.campaign().CurrentMainLevelId, "Second");
    EXPECT_FALSE(game.campaign().CurrentLevelState->LevelCompleted);
    EXPECT_TRUE(game.service<TimeService>().LevelClockRuns());
}

TEST(LevelCompletion, IsNotLostWhenThePlayerLeavesDuringTheCelebration) {
    CampaignGame game;
    game.start();
    publish(GateOpenedEvent{.Pos = {1, 1}, .IsFinalGate = true});
    game.wait(0.5);
    game.pause(TimeSpan::FromHours(1));
    game.backToLevel();
    EXPECT_EQ(game.campaign().CurrentMainLevelId, "Second");
}
