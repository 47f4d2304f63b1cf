// Disturbs the tutorial at each of its steps. The player must always be able to continue.
#include <gtest/gtest.h>

#include "account/api/AccountPanelIds.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "core/config/ConfigService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "core/util/EnumValues.h"
#include "core/util/Random.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "level/obstacles/ObstacleFactory.h"
#include "player/greedy_player.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/lessons.h"
#include "tutorial/pupil.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/UIPanelService.h"

namespace {
struct Sabotage {
    const char* name;
    void (*commit)(Driver& game);
    bool needsTargets = false;
    bool endsTheLevel = false;
};

const Sabotage sabotages[] = {
    {"its target is removed",
     [](Driver& game) {
         for (const auto& target : tutorialOf(game).ActiveFTUESection()->ActiveStep()->TargetsHandler.Targets) {
             if (SceneObject* object = target->GetTargetObject()) object->setActive(false);
         }
     },
     true},
    {"a popup opens", [](Driver& game) { game.service<UIPanelService>().Show(TollmarkPanelIds::POPUP_SETTINGS); }},
    {"the back key is pressed",
     [](Driver& game) {
         game.back();
         game.back();
     },
     true},
    {"the window is minimised for a night",
     [](Driver& game) {
         game.pause(TimeSpan::FromHours(9));
         game.waitUntil("the level", [] { return ServiceUtilities::TryGetServiceItem<FTUEService>(); });
     },
     true},
    {"the grid fills", fillTheGrid},
    {"all systems are locked",
     [](Driver& game) {
         game.service<ConfigService>().GetDynamicConfig<SystemUnlockingSettings>()->AllSystemsForcedLocked =
             enumValues<SystemUnlockingTypes>();
         publish(SystemsUpdatedEvent());
     }},
    {"the level is left",
     [](Driver& game) {
         publish(LoadMiningGameEvent());
         game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
         game.waitUntilGone(TollmarkPanelIds::SPLASH_SCREEN);
     },
     false, true},
    {"the window is closed",
     [](Driver& game) {
         game.close();
         comeBackGuided(game);
     },
     false, true},
    {"the game is killed",
     [](Driver& game) {
         game.kill();
         comeBackGuided(game);
     },
     false, true}};

const FTUESection& sectionOf(Driver& game, const Lesson& lesson) {
    return *game.service<ConfigService>().GetGlobalConfig<FTUESectionSettings>().GetFTUESection(lesson.section);
}

// Returns whether this combination is worth a run. Ending the level during a WaitSeconds step is not, because it has
// the same effect as during the next step.
bool isWorthARun(const FTUEStep& step, const Sabotage& sabotage) {
    if (sabotage.needsTargets) return step.TargetsHandler.FirstTarget();
    return !sabotage.endsTheLevel || step.ClassName() != "FTUEStep_WaitSeconds";
}

void playSabotaged(const Lesson& lesson, int step, const Sabotage& sabotage) {
    Driver game(lesson.player());
    game.frameSeconds = 0.1;
    lesson.begin(game);
    Pupil pupil(game);
    pupil.playUpTo(lesson.section, step);
    if (activeStepOf(game) < 0) return;  // the last step was over at once
    const auto& started = game.record<StartedFTUEEvent>();
    sabotage.commit(game);
    game.wait(1);
    const double limit = game.time() + 10;
    const auto hasReturned = [&] {
        return !started.empty() || tutorialOf(game).HasCompletedFTUE(lesson.section) || game.time() > limit;
    };
    if (sabotage.endsTheLevel) pupil.playUntil("its return", hasReturned);
    pupil.playUntil("the end of the section", [&] { return !tutorialOf(game).ActiveFTUE(); }, 120);
    EXPECT_LE(pupil.longestStep, 15);
    game.backToLevel();  // fails if touches, buttons, scrolling or saving are still blocked
    EXPECT_FALSE(game.service<ObstacleFactory>().ForceTargetGateObstacles);
    for (const ObstacleInstance* obstacle : game.service<ObstacleFactory>().RemainingObstaclesByList())
        EXPECT_TRUE(obstacle->CanBeDestroyed || !obstacle->IsAStructure());
    if (!sabotage.endsTheLevel) return;
    const bool waitsForItsNextChance = started.empty() && !sectionOf(game, lesson).GoesOnLater;
    if (waitsForItsNextChance) return;
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
    EXPECT_TRUE(!lesson.unlocks || game.service<SystemUnlockingService>().CheckIsUnlocked(*lesson.unlocks));
}
}  // namespace

class LongTutorialSabotage : public testing::TestWithParam<Lesson> {};

TEST_P(LongTutorialSabotage, NeverLocksThePlayerOut) {
    std::vector<std::pair<int, const Sabotage*>> runs;
    {
        Driver game;
        const auto& steps = sectionOf(game, GetParam()).Steps;
        for (size_t i = 0; i < steps.size(); ++i) {
            for (const Sabotage& sabotage : sabotages) {
                if (isWorthARun(*steps[i], sabotage)) runs.emplace_back(int(i), &sabotage);
            }
        }
    }
    for (const auto& [step, sabotage] : runs) {
        SCOPED_TRACE(format("at step {}, {}", step, sabotage->name));
        EXPECT_NO_THROW(playSabotaged(GetParam(), step, *sabotage));
    }
}
INSTANTIATE_TEST_SUITE_P(, LongTutorialSabotage, testing::ValuesIn(allLessons()), testing::PrintToStringParamName());

TEST(LongTutorialMonkey, RandomTouchesAndBackKeysEndInNoLock) {
    for (uint32_t seed = 1; seed <= 4; ++seed) {
        Driver game({.isNew = true, .isGuided = true, .seed = seed});
        Random random(seed);
        const auto somewhere = [&] { return Screen::current().size() * Vec2{random.NextFloat(), random.NextFloat()}; };
        while (game.time() < 600 && !game.wantsToQuit()) {
            const int deed = random.NextInt(10);
            if (deed == 0 || game.shows(TollmarkPanelIds::POPUP_EXIT))
                game.back();
            else if (deed < 3)
                game.swipe(somewhere(), somewhere());
            else if (deed == 3)
                game.wait(1);
            else
                game.tapScreen(somewhere());
        }
    }
}

class LongDisturbedPupil : public testing::TestWithParam<uint32_t> {};

// Plays the first four levels with their lessons and all other features, and interrupts the lessons at random.
TEST_P(LongDisturbedPupil, GetsThroughFourLevels) {
    Driver game({.isNew = true, .isGuided = true, .seed = GetParam()});
    Random random(GetParam());
    GreedyPlayer player(game);
    Pupil pupil(game);
    bool isGreedy = false;
    const auto listenForLessons = [&] {
        channel<StartedFTUEEvent>->add({Life::always(), [&] {
                                            if (isGreedy) game.interruptAt = 0;
                                        }});
    };
    const auto disturb = [&](int how) {
        if (how == 0) game.kill();
        if (how == 1) game.close();
        if (how == 2) game.pause(TimeSpan::FromMinutes(random.Range(1, 600)));
        if (how == 3) game.back();
        if (game.isRunning()) return;
        game.start(TimeSpan::FromMinutes(random.Range(0, 30)));
        listenForLessons();
    };
    listenForLessons();
    double lessonSeconds = 0;
    for (int deeds = 0; game.level() < 5; ++deeds) {
        if (deeds > 5000 || lessonSeconds > 120) game.fail("The player gets no further. " + pupil.complaints);
        const auto* tutorial = ServiceUtilities::TryGetServiceItem<FTUEService>();
        isGreedy = !tutorial || !tutorial->ActiveFTUE();
        const double before = game.time();
        try {
            if (isGreedy) game.wait(1.5);
            isGreedy ? void(player.act()) : pupil.act();
        } catch (Driver::Interrupted) {
            Pointer::current().release();
        }
        game.interruptAt = 1e18;
        lessonSeconds = isGreedy ? 0 : lessonSeconds + game.time() - before;
        if (!isGreedy) disturb(random.NextInt(150));
    }
    isGreedy = false;
}
INSTANTIATE_TEST_SUITE_P(Seeds, LongDisturbedPupil, testing::Range(1u, 3u), testing::PrintToStringParamName());
