#include "app/api/GameModeMessages.h"
#include "app/level/MiningGameService.h"
#include "app/start/started_game.h"
#include "core/application/ApplicationService.h"
#include "core/application/ServiceUtilities.h"
#include "core/time/TimeService.h"
#include "engine/base/error.h"
#include "level/api/LevelPanelIds.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkUIPanelService.h"

namespace {
struct GameModes : testing::Test {
    TemporaryFolder data;
    StartedGame game{data};
    std::string& way = game.crumbs.way;

    GameModes() {
        game.start();
        way.clear();
    }
    static MiningGameService* level() { return ServiceUtilities::TryGetServiceItem<MiningGameService>(); }
};
}  // namespace

TEST_F(GameModes, FollowEachOther) {
    const Ref<MiningGameService> before = level();
    publish(LoadMiningGameEvent());
    game.run(0.1);
    EXPECT_TRUE(before) << "it is still seen";
    EXPECT_FALSE(game.root.get<TimeService>().LevelClockRuns());
    EXPECT_TRUE(ApplicationService::BlockApplicationChanges);
    game.run(0.2);
    EXPECT_FALSE(before);
    EXPECT_FALSE(level()) << "nobody finds a level that has ended";
    EXPECT_TRUE(ServiceUtilities::TryGetServiceItem<TimeService>());
    game.run(2);
    EXPECT_TRUE(level());
    EXPECT_TRUE(game.root.get<TimeService>().LevelClockRuns());
    EXPECT_FALSE(ApplicationService::BlockApplicationChanges);
    game.root.get<TollmarkUIPanelService>().Hide(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS);
    game.run(1);
    EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    EXPECT_EQ(way, "Destroying_Current_Level Enter_MiningGame Level_Entered ");
}

TEST_F(GameModes, FollowThoughSomebodyFailsAtTheEndOfOne) {
    auto fail = [](const ActiveScopeDisposedEvent&) { throw Error("a hearer's mistake"); };
    const MessageListener<ActiveScopeDisposedEvent, decltype(fail)> listening(fail);
    const Ref<MiningGameService> before = level();
    publish(LoadMiningGameEvent());
    game.run(3);
    EXPECT_FALSE(before);
    EXPECT_TRUE(level());
}

TEST_F(GameModes, WaitForTheSwitchBeforeThem) {
    publish(LoadMiningGameEvent());
    game.run(0.5);
    publish(LoadMiniGameEvent());
    publish(LoadMiningGameEvent());
    game.run(12);
    EXPECT_EQ(way,
              "Destroying_Current_Level Enter_MiningGame "
              "Destroying_Current_Level Enter_MiniGame_ "
              "Destroying_Current_Level Enter_MiningGame "                 // requested during the first switch
              "Destroying_Current_Level Enter_MiningGame Level_Entered ")  // a level follows every mini-game
        << "one at a time, in order";
}

TEST_F(GameModes, PlayTheCrowdRunnerWhereItIsSwitchedOn) {
    for (const char* name : {"Drop", "Runner", "Other"})
        game.addContent(format("minigames/{}.json", name), R"({"type": "BaseMiniGameSettings"})");
    const Asset<BaseMiniGameSettings> drop("minigames/Drop"), runner("minigames/Runner"), other("minigames/Other");
    const Asset<GlobalRewardedMiniGameSettings> settings("settings/minigames/GlobalRewardedMiniGameSettings");
    settings->MiniGameVariantSettings = {{drop, runner}, {drop, other}, {other, {}}};
    struct Case {
        Asset<BaseMiniGameSettings> asked;
        bool isOn, asAsked;
        const char *played, *error;
    };
    for (const Case& each :
         {Case{drop, false, false, "Drop", ""}, Case{drop, true, false, "Runner", ""},
          Case{drop, true, true, "Drop", ""},
          Case{other, true, false, "Other", "Failed to find rev uvoduzu variant for minigame: minigames/Other"}}) {
        const LogRecorder log;
        way.clear();
        settings->UseRevUvoduzu = each.isOn;
        publish(LoadMiniGameEvent{.miniGameSourceData = {.BaseMiniGameSettings = each.asked},
                                  .IgnoreMinigameConversion = each.asAsked});
        game.run(5);
        EXPECT_NE(way.find(format("Enter_MiniGame_{} ", each.played)), way.npos) << way;
        EXPECT_TRUE(log.has(each.error)) << log.text();
    }
}
