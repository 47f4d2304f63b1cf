// Tests what only shows when all parts of the game work together.
#include <gtest/gtest.h>

#include <cmath>

#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "app/start/GameSettings.h"
#include "core/application/ZendeskContextRecorder.h"
#include "core/config/CampaignSettings.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "engine/animation/animator.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/sound/sound.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerModelBase.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/haptics/HapticsService.h"
#include "support/driver.h"

namespace {
const ContentTexts bareLevel = oneLevel(R"("#EEEEE#", "#EEEEE#", "o......", ".......", ".......", ".......")");

WorkerInstanceBase& addFirstWorker(Driver& game, GridVector cell) {
    auto& workers = game.service<WorkerFactory>();
    workers.CreateNewWorkerInstance(0, RewardBoxTypes::None, cell, -1, true);
    game.wait(0.5);
    return workers[0];
}
}  // namespace

TEST(TheStartedGame, IsHeardAndFelt) {
    Driver game({.content = bareLevel, .isHeard = true});
    addFirstWorker(game, {6, 1});
    auto& sound = game.service<SoundSystem>();
    const auto loudestDuring = [&](auto deed) {
        const size_t begin = sound.tape().size();
        deed();
        float loudest = 0;
        for (size_t i = begin; i < sound.tape().size(); ++i) loudest = std::max(loudest, std::abs(sound.tape()[i]));
        return loudest;
    };
    sound.bus("bus:/").stopAll(SoundStop::AtOnce);
    game.wait(0.1);
    const size_t pulses = HapticsService::Bridge->Recorded().size();
    ASSERT_LT(loudestDuring([&] { game.wait(0.1); }), 0.001f);
    EXPECT_GT(loudestDuring([&] { game.drag({6, 1}, {6, 2}); }), 0.01f);
    EXPECT_GT(HapticsService::Bridge->Recorded().size(), pulses);
}

TEST(TheStartedGame, HearsWhoDigsWhereThePlayerLooks) {
    std::string rows = R"("#EEEEE#", "#EEEEE#", "o...... 3")";
    for (int row = 0; row < 40; ++row) rows += R"(, ".......")";
    Driver game({.content = oneLevel(rows), .isHeard = true});
    addFirstWorker(game, {1, 40});
    auto& sound = game.service<SoundSystem>();
    sound.bus("bus:/").stopAll(SoundStop::AtOnce);  // stops the music and ambience
    const auto loudness = [&] {
        const size_t begin = sound.tape().size();
        game.wait(3);
        double sum = 0;
        for (size_t i = begin; i < sound.tape().size(); ++i) sum += sound.tape()[i] * sound.tape()[i];
        return sum;
    };
    game.lookAt({0, 0, 0});
    game.wait(2);
    const double afar = loudness();
    game.lookAt({0, 0, 40});
    game.wait(2);
    for (int i = 0; i < 3; ++i) EXPECT_GT(loudness(), 1) << "all the time";
    EXPECT_LT(afar, 1e-3);
}

TEST(TheStartedGame, KnowsTheCampaignOfAnEvent) {
    Driver game(
        {.content = {{"settings/Thaw.json", R"({"type": "LTESettings", "LTEID": "Thaw", "DurationInHours": 72})"},
                     {"settings/ThawLevels.json", R"({"type": "LevelLayoutSet"})"},
                     {"settings/ThawCampaign.json", R"({"type": "CampaignSettings", "LTESettings": "settings/Thaw",
                                  "MainGameLevels": "settings/ThawLevels",
                                  "AbilityVisualiserSettings": "settings/abilities/AbilityVisualisers"})"}},
         .prepare = [](Scope&) {
             Asset<GameSettings>("settings/app/GameSettings")
                 ->AllLteCampaignSettings.emplace_back("settings/ThawCampaign");
         }});
    auto& config = game.service<ConfigService>();
    EXPECT_EQ(config.GetDynamicConfig<LevelLayoutSet>("Thaw")->name(), "ThawLevels");
    EXPECT_EQ(config.GetDynamicConfig<LevelLayoutSet>()->name(), "MainLevels");
}

TEST(TheStartedGame, LeavesNothingOfAnOpenPopupBehindInTheNextMode) {
    Driver game;
    const auto& levels = game.record<LevelLoadedEvent>();
    publish(UIShowUnclaimedRewardsPopupEvent{.HasUnclaimedRewards = true});
    game.waitFor(TollmarkPanelIds::POPUP_UNCLAIMEDREWARDS);
    const SaveLock lock = SaveLock::Take();  // held by an object that outlives the level
    publish(LoadMiningGameEvent());
    game.waitUntil("the level", [&] { return !levels.empty(); });
    game.backToLevel();
    EXPECT_EQ(game.whatIsHeld(), "");
    EXPECT_TRUE(game.service<IPlayerDataService>().IsAllowedToSave());
}

TEST(TheStartedGame, FillsTheSplashScreensBarOnTheWayToTheNextMode) {
    Driver game({.content = bareLevel});
    const auto filled = [&] {
        return game.find(TollmarkPanelIds::SPLASH_SCREEN, "Bar/Way/Fill").rectangle()->anchorMax().x;
    };
    publish(LoadMiningGameEvent());
    game.waitUntil("the splash screen", [&] { return game.shows(TollmarkPanelIds::SPLASH_SCREEN); });
    EXPECT_LT(filled(), 0.1f);
    game.wait(1);
    EXPECT_GT(filled(), 0.2f);
    EXPECT_LT(filled(), 0.8f);
    game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
    EXPECT_GT(filled(), 0.8f);
}

TEST(TheStartedGame, TellsThePlayersIdOnTheSplashScreen) {
    Driver game({.content = bareLevel});
    const auto shown = [&] { return game.find(TollmarkPanelIds::SPLASH_SCREEN, "Player").getBelow<Label>()->text(); };
    EXPECT_EQ(shown(), game.service<IPlayerDataService>().GetPlayerId());
    EXPECT_NE(shown(), "");
}

TEST(TheStartedGame, TellsTheWaitForAnalyticsFromTheLogin) {
    const Driver game({.content = bareLevel});
    std::vector<std::string> labels;
    for (const ZendeskContext& line : *ZendeskContextRecorder::Contexts)
        if (line.Message.starts_with("Playfab ")) labels.push_back(line.Message.substr(0, line.Message.find(" - ")));
    EXPECT_EQ(labels, std::vector<std::string>({"Playfab started", "Playfab connected"}));
}

TEST(TheStartedGame, HasWorkersWhoCelebrate) {
    Driver game({.content = bareLevel});
    const WorkerInstanceBase& worker = addFirstWorker(game, {1, 3});
    ASSERT_TRUE(worker.TargetPos());
    publish(PlayEndLevelCelebrationEvent());
    game.wait(0.5);
    const NameHash state = worker.Model()->object().getBelow<Animator>(false)->state().name;
    EXPECT_TRUE(state == NameHash("Celebrate 1") || state == NameHash("Celebrate 2") ||
                state == NameHash("Celebrate 3"));
    game.close();
}
