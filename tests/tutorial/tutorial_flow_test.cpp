#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <iostream>
#include <map>

#include "account/api/AccountPanelIds.h"
#include "ads/boosts/IncomeBoostsService.h"
#include "collections/api/PetOutfitMessages.h"
#include "collections/outfits/PetOutfitsService.h"
#include "collections/wumbles/wumble_player.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/TimeService.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/pointer.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassRewardPayout.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/gates/GateFactory.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/refills/FreeChestFactory.h"
#include "shop/api/OfferMessages.h"
#include "support/gallery.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/lessons.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/pointers/FTUEHand.h"

static const GallerySample guideWelcome({.panel = TollmarkPanelIds::FTUE_DIALOGUE,
                                         .player = {.isNew = true, .isGuided = true}});
static const GallerySample guideMerge({.panel = TollmarkPanelIds::FTUE_DARKENATOR,
                                       .player = {.isNew = true, .isGuided = true},
                                       .show = [](Driver& game) {
                                           Pupil(game).playUpTo(FTUESectionId::OnNewGameStart, 16);
                                       }});

TEST(Tutorial, LeadsANewPlayerThroughTheFirstTwoMinutes) {
    Driver game({.isNew = true, .isGuided = true});
    const auto& started = game.record<StartedFTUEEvent>();
    Pupil pupil(game);
    pupil.picturePrefix = "first_";
    pupil.finish(FTUESectionId::UpgradeBaseBuilding, 120);
    pupil.finish(FTUESectionId::OnObstacleDestroyedFirstTime, 120 - game.time());
    EXPECT_EQ(pupil.complaints, "");
    EXPECT_LT(pupil.longestStep, 6) << "no step has merely run out of time";
    EXPECT_EQ(game.service<WorkerFactory>().TotalActiveWorkers(), 2);

    game.kill();
    game.start();
    game.wait(3);
    EXPECT_EQ(started.size(), 3u) << "each once";
    EXPECT_EQ(game.service<WorkerFactory>().TotalActiveWorkers(), 2);
}

TEST(Tutorial, TheFirstLessonGoesOnAfterTheGameWasClosedOrKilledAndGivesNothingTwice) {
    constexpr const char* gift = "FTUEStep_GivePlayerCurrency";
    for (int end = 0; end < 34; ++end) {
        const int step = end / 2;
        const bool isKilled = end % 2;
        SCOPED_TRACE(format("{} in step {}", isKilled ? "killed" : "closed", step));
        Driver game({.isNew = true, .isGuided = true});
        const auto& steps = game.record<StartedFTUEStepEvent>();
        const auto& work = game.record<StartWorkOnObstacleEvent>();
        Pupil pupil(game);
        pupil.playUpTo(FTUESectionId::OnNewGameStart, step);
        const bool isGiftLost = isKilled && steps.back().FTUEStepName == gift;  // the gift has not been saved yet
        isKilled ? game.kill() : game.close();
        const size_t before = steps.size();
        game.start();
        pupil.finish(FTUESectionId::OnNewGameStart);
        EXPECT_GE(steps[before].FTUEStepIndex, step - isGiftLost);
        EXPECT_EQ(std::ranges::count(steps, gift, &StartedFTUEStepEvent::FTUEStepName), 2 + isGiftLost);
        EXPECT_FALSE(work.empty());
        const auto& workers = game.service<WorkerFactory>();
        ASSERT_EQ(workers.TotalActiveWorkers(), 1);
        EXPECT_EQ(workers[0].LevelIndex(), 1);
        EXPECT_EQ(pupil.complaints, "");
    }
}

TEST(Tutorial, WhoTakesHisTimeMayPutEitherWorkerBackToWork) {
    constexpr int hireAgain = 11, drag = 15;
    for (const int taken : {0, 1}) {
        Driver game({.isNew = true, .isGuided = true});
        Pupil pupil(game);
        pupil.playUpTo(FTUESectionId::OnNewGameStart, hireAgain);
        const auto& workers = game.service<WorkerFactory>();
        // Wait until the first worker is idle, as happens after a while.
        while (workers[0].TargetPos()) breakObstacles(game, 1);
        pupil.playUpTo(FTUESectionId::OnNewGameStart, drag);
        game.wait(1);
        game.picture(format("idle_{}", taken));
        const auto& targets = tutorialOf(game).ActiveFTUESection()->ActiveStep()->TargetsHandler.Targets;
        EXPECT_EQ(targets[0]->GetTargetObject(), &workers[1].Model()->object()) << "the hand takes the new one";
        game.drag(workers[taken].Pos(), ToGridVector(targets[1]->GetTargetObject()->position()));
        game.wait(1);
        EXPECT_TRUE(workers[taken].TargetPos());
        pupil.finish(FTUESectionId::OnNewGameStart);
    }
}

TEST(Tutorial, AtTheFirstLastGateThePlayerTakesTheKeyOrDoesSomethingElseFirst) {
    using enum FTUESectionId;
    const Lesson& lesson = lessonOf(EndGateReadyToActivate);
    for (const bool takesKey : {true, false}) {
        Driver game(lesson.player());
        lesson.begin(game);
        tutorialOf(game).MarkFTUECompleted(FirstMiniGame, false);
        Pupil(game).playUpTo(lesson.section, 1);
        game.wait(1);
        game.picture("key");
        if (takesKey) {
            game.tapScreen(*overlayOf(game).HandFTUE().PointsAt());
            game.waitFor(TollmarkPanelIds::POPUP_ENDLEVEL_ACTIVATE);
            game.wait(4);
            EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_LTE_INFO)) << "it covers what the player still reads";
            game.picture("next");
            game.waitFor(TollmarkPanelIds::POPUP_LTE_INFO);
            EXPECT_TRUE(game.shows(TollmarkPanelIds::POPUP_ENDLEVEL_ACTIVATE)) << "the coins are explained over it";
        } else {
            const int before = int(game.service<WorkerFactory>().GetWorkforce().size());
            game.tap(TollmarkPanelIds::HUD, "Hire/Button");
            game.wait(0.5);
            EXPECT_EQ(game.service<WorkerFactory>().GetWorkforce().size(), before + 1);
        }
        EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
    }
}

// The info page opens over the popup. Its button covers the popup's button that leads to the next quarry. A tap that
// was meant for that button must not close the page.
TEST(Tutorial, ThePageOnTheCoinsIsNotClosedByATapThatWasMeantForWhatItCovers) {
    using namespace TollmarkPanelIds;
    const Lesson& lesson = lessonOf(FTUESectionId::EndGateReadyToActivate);
    Driver game(lesson.player());
    lesson.begin(game);
    tutorialOf(game).MarkFTUECompleted(FTUESectionId::FirstMiniGame, false);
    Pupil(game).playUpTo(lesson.section, 1);
    game.wait(1);
    game.tapScreen(*overlayOf(game).HandFTUE().PointsAt());
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    const Vec3 button = game.find(POPUP_ENDLEVEL_ACTIVATE, "Activate").position();
    game.waitUntil("the page opens", [&] { return game.topPanel() == POPUP_LTE_INFO; }, 10);
    game.wait(0.2);
    game.tapScreen({button.x, button.y});
    game.wait(1);
    EXPECT_TRUE(game.shows(POPUP_LTE_INFO));
}

TEST(Tutorial, WhoUsesAThingAlreadyNeedsNoLessonOnIt) {
    using enum FTUESectionId;
    const struct {
        FTUESectionId lesson;
        std::function<void(Driver&)> find;
    } cases[] = {
        {IncomeBoostTutorial,
         [](Driver& game) {
             game.tap(TollmarkPanelIds::HUD, "IncomeBoost");
             game.backToLevel();
         }},
        {UnlockedLTE,
         [](Driver& game) {
             game.tap(TollmarkPanelIds::HUD, "Tabs/Event");
             game.wait(1);
         }},
        {OnBattlePassFirstTime, [](Driver& game) { game.service<BattlePassRewardPayout>().ClaimTier(0, false); }},
        {OnBattlePassFirstTime, [](Driver&) { publish(GrantPremiumBattlePassEvent()); }},
        {OnPetOutfitUnlocked, [](Driver& game) { game.tap(TollmarkPanelIds::HUD, "Outfits"); }},
        {EndGateReadyToActivate, [](Driver&) { publish(StayedForRewardEvent()); }},
    };
    for (const auto& [lesson, find] : cases) {
        SCOPED_TRACE(enumName(lesson));
        Driver game({.level = 20});
        beginTutorial(game, {lesson});
        find(game);
        game.frame();
        EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson));
    }
}

TEST(Tutorial, ALessonOnWhatOperatorsKeepLockedComesOnceItIsOpen) {
    using enum FTUESectionId;
    const std::pair<FTUESectionId, SystemUnlockingTypes> cases[] = {
        {UnlockCoopRace, SystemUnlockingTypes::CoOpRace},
        {ClearObstacleNow, SystemUnlockingTypes::Consumables},
        {TimeSkipTutorial, SystemUnlockingTypes::Consumables},
        {OnFirstPetOutfitEarned, SystemUnlockingTypes::PetOutfits},
        {FirstOpenedDizurCard, SystemUnlockingTypes::PetOutfits},
        {SecondOpenedDizurCard, SystemUnlockingTypes::PetOutfits},
        {MagicChestObstacle, SystemUnlockingTypes::ChestsInStore},
        {MagicChestObstacle, SystemUnlockingTypes::MagicStoreChest}};
    for (const auto& [section, system] : cases) {
        SCOPED_TRACE(enumName(section));
        const Lesson& lesson = lessonOf(section);
        Driver game(lesson.player());
        auto& locked = Asset<SystemUnlockingSettings>("settings/core/Unlocks")->AllSystemsForcedLocked;
        locked = {system};
        if (lesson.prepare) lesson.prepare(game);
        beginTutorial(game, {section});
        game.frame();
        if (lesson.provoke) lesson.provoke(game);
        game.wait(7);
        EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(section) || tutorialOf(game).ActiveFTUE());
        game.backToLevel();
        locked.clear();
        publish(SystemsUpdatedEvent());
        publish(CheckFTUEEvent());
        game.frame();
        if (lesson.provoke) lesson.provoke(game);
        game.wait(1);
        Pupil(game).finish(section);
        EXPECT_TRUE(!lesson.isLearnt || lesson.isLearnt(game));
    }
}

TEST(Tutorial, NobodyIsSentBackToTheWardrobeForWhatLayThereBefore) {
    using enum FTUESectionId;
    const Lesson& wardrobe = lessonOf(OnPetOutfitUnlocked);
    Driver game({.level = 20});
    lessonOf(OnFirstPetOutfitEarned).prepare(game);
    beginTutorial(game, {OnPetOutfitUnlocked, OnFirstPetOutfitEarned});
    Pupil(game).finish(wardrobe.section);
    game.backToLevel();
    game.wait(8);
    EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(OnFirstPetOutfitEarned));
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

TEST(Tutorial, ABlossomGrowsAndIsExplainedBeforeAnotherLessonBegins) {
    using enum FTUESectionId;
    Driver game({.level = 12});
    game.frameSeconds = 0.1;  // a low frame rate, as in a window without the focus
    const auto& started = game.record<StartedFTUEEvent>();
    beginTutorial(game, {Derizurodorus, Derizurodoru_Moment, IncomeBoostTutorial, UnlockVizeDozid});
    Pupil pupil(game);
    pupil.playUpTo(Derizurodorus, 0);
    breakObstacles(game, 2);  // required by the income boost lesson
    pupil.finish(UnlockVizeDozid, 900);
    std::vector<FTUESectionId> lessons;
    for (const StartedFTUEEvent& lesson : started) lessons.push_back(lesson.FTUESectionId);
    EXPECT_EQ(lessons, (std::vector{Derizurodorus, Derizurodoru_Moment, IncomeBoostTutorial, UnlockVizeDozid}));
}

TEST(Tutorial, TheBlossomThatIsAnnouncedComesWhateverBreaksMeanwhile) {
    for (const bool isKilled : {false, true}) {
        Driver game({.level = 12});
        beginTutorial(game, {FTUESectionId::Derizurodorus});
        Pupil pupil(game);
        pupil.playUntil("the guide", [&] { return game.shows(TollmarkPanelIds::FTUE_DIALOGUE); });
        for (ObstacleInstance* each : std::vector(game.service<ObstacleFactory>().RemainingObstaclesByList())) {
            if (each->IsBasic()) each->ForceApplyDamage(each->MaxHealth);
        }
        if (isKilled) {
            game.kill();
            comeBackGuided(game);
        }
        pupil.finish(FTUESectionId::Derizurodorus);
        EXPECT_EQ(game.service<DerizurodoruService>().Count(), 1);
    }
}

TEST(Tutorial, ABlossomIsExplainedInTheFirstEventAndInNoOther) {
    for (const bool isFirst : {true, false}) {
        Driver game({.level = 6});
        game.account().PreviouslyEnteredAnyLTE = !isFirst;
        enterEvent(game);
        game.backToLevel();
        beginTutorial(game, {FTUESectionId::Derizurodorus, FTUESectionId::Derizurodoru_Moment});
        game.wait(1);
        const auto& obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
        const GridVector place = (*std::ranges::find_if(obstacles, &ObstacleInstance::IsBasic))->IdPos();
        ASSERT_TRUE(game.service<DerizurodoruService>().TrySpawnBlossom({place, TimeSpan::FromMinutes(5), {}}));
        game.wait(6);
        EXPECT_EQ(tutorialOf(game).ActiveFTUE() == FTUESectionId::Derizurodoru_Moment, isFirst);
    }
}

TEST(Tutorial, AGiftOfTheGuideComesOnceWhereverTheGameEnded) {
    const struct {
        FTUESectionId section;
        int steps;
        bool isKilled;
    } cases[] = {{FTUESectionId::AutomateFirstFactory, 10, false},
                 {FTUESectionId::MagicChestObstacle, 7, false},
                 {FTUESectionId::OnObstacleDestroyedFirstTime, 3, true},
                 {FTUESectionId::DareDirisTutorial, 5, false},
                 {FTUESectionId::DareDirisTutorial, 5, true},
                 {FTUESectionId::MagicObstacle, 4, false},
                 {FTUESectionId::MagicObstacle, 4, true},
                 {FTUESectionId::TimeSkipConsumableTutorial, 5, true}};
    for (const auto& [section, steps, isKilled] : cases) {
        const Lesson& lesson = lessonOf(section);
        for (int endedAt = 0; endedAt < steps; ++endedAt) {
            SCOPED_TRACE(format("{} ended at step {}", enumName(section), endedAt));
            Driver game(lesson.player());
            lesson.begin(game);
            const int items = game.service<InventoryService>().CountOf(ElementId(41010));
            Pupil pupil(game);
            pupil.playUpTo(section, endedAt);
            if (isKilled)
                game.kill();
            else
                game.close();
            comeBackGuided(game);
            pupil.finish(section);
            game.wait(0.5);
            EXPECT_TRUE(lesson.isLearnt(game));
            EXPECT_EQ(pupil.complaints, "");
            if (section == FTUESectionId::MagicObstacle) EXPECT_EQ(wumbles::of(game, wumbles::Tuppet).Amount(), 0);
            if (section == FTUESectionId::TimeSkipConsumableTutorial)
                EXPECT_EQ(game.service<InventoryService>().CountOf(ElementId(41010)), items + 2);
        }
    }
}

TEST(Tutorial, TakesTheFirstUpgradeWhileItSpeaksOfIt) {
    const Lesson& lesson = lessonOf(FTUESectionId::AutomateFirstFactory);
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil(game).playUpTo(FTUESectionId::AutomateFirstFactory, 9);
    game.waitFor(TollmarkPanelIds::FTUE_DIALOGUE);
    game.tap(TollmarkPanelIds::POPUP_CARD_INFO, "Next/Buy");
    game.waitFor(TollmarkPanelIds::POPUP_CARD_UPGRADE);
    game.waitUntilGone(TollmarkPanelIds::FTUE_DIALOGUE, 1);
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(FTUESectionId::AutomateFirstFactory));
}

TEST(Tutorial, WaitsUntilTheFirstWorkerHasBeenDraggedToWork) {
    Driver game({.isNew = true, .isGuided = true});
    const auto& work = game.record<StartWorkOnObstacleEvent>();
    Pupil pupil(game);
    pupil.playUpTo(FTUESectionId::OnNewGameStart, 5);
    game.wait(40);
    EXPECT_EQ(activeStepOf(game), 5);
    EXPECT_TRUE(work.empty());
    pupil.playUpTo(FTUESectionId::OnNewGameStart, 16);
    EXPECT_FALSE(work.empty());
}

TEST(Tutorial, EitherOfTwoWorkersCanBeMergedIntoTheOther) {
    for (const bool isFirstLifted : {true, false}) {
        Driver game({.isNew = true, .isGuided = true});
        Pupil pupil(game);
        pupil.playUpTo(FTUESectionId::OnNewGameStart, 16);
        game.wait(1);
        const auto& workers = game.service<WorkerFactory>();
        ASSERT_EQ(workers.TotalActiveWorkers(), 2);
        game.drag(workers[isFirstLifted ? 0 : 1].Pos(), workers[isFirstLifted ? 1 : 0].Pos());
        game.wait(1);
        EXPECT_EQ(workers.TotalActiveWorkers(), 1);
        EXPECT_GT(activeStepOf(game), 14);
    }
}

TEST(Tutorial, NobodyIsSentBackForAnOutfitThatThePetWears) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnFirstPetOutfitEarned);
    Driver game(lesson.player());
    lesson.prepare(game);
    const auto& outfits = game.service<PetOutfitsService>().AllOutfits();
    publish(SelectNewOutfitEvent{.NewOutfitID = std::ranges::find_if(outfits, &PetOutfitInstance::ShowBadging)->ID});
    beginTutorial(game, {lesson.section});
    game.wait(5);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

TEST(Tutorial, NoCardIsSaidToHideAnOutfitThatThePlayerHas) {
    const Lesson& lesson = lessonOf(FTUESectionId::FirstOpenedDizurCard);
    Driver game(lesson.player());
    lessonOf(FTUESectionId::OnFirstPetOutfitEarned).prepare(game);
    beginTutorial(game, {lesson.section});
    game.frame();
    lesson.provoke(game);
    game.wait(5);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

TEST(Tutorial, NobodyIsOfferedTheBoostThatHeHas) {
    const Lesson& lesson = lessonOf(FTUESectionId::IncomeBoostTutorial);
    Driver game(lesson.player());
    lesson.prepare(game);
    game.service<IncomeBoostsService>().AddBoost();
    beginTutorial(game, {lesson.section});
    game.wait(5);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

TEST(Tutorial, WhoHasFoundTheFreeChestIsNotLedToIt) {
    const Lesson& lesson = lessonOf(FTUESectionId::StoreTutorial);
    Driver game(lesson.player());
    lesson.prepare(game);
    beginTutorial(game, {lesson.section});
    game.service<FreeChestFactory>().GiveFreeChest();
    game.service<FreeChestFactory>().ClaimFreeChestReward();
    game.backToLevel();
    game.wait(7);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
    // The reminders for free chests and gems require this.
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
}

TEST(Tutorial, ThePetIsLedToTheGateWhereNothingElseIsLeft) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnFirstPetWumbleActivation);
    Driver game(lesson.player());
    digUpTo(game, game.service<GateFactory>().NextGate()->IdPos().z);
    lesson.begin(game);
    Pupil pupil(game);
    pupil.finish(lesson.section);
    EXPECT_TRUE(lesson.isLearnt(game));
    EXPECT_EQ(pupil.complaints, "");
    EXPECT_LT(pupil.longestStep, 10);
}

TEST(Tutorial, TheFirstDareDiriBreaksWhatItIsLedTo) {
    const Lesson& lesson = lessonOf(FTUESectionId::DareDirisTutorial);
    Driver game(lesson.player());
    addWorker(game, 4);
    lesson.begin(game);
    const auto& obstacles = game.service<ObstacleFactory>();
    const size_t before = obstacles.RemainingObstaclesByList().size();
    Pupil(game).finish(lesson.section);
    game.wait(2);
    EXPECT_LT(obstacles.RemainingObstaclesByList().size(), before);
}

TEST(Tutorial, TheWayOutIsShownOnceAllBuildingsAreOpen) {
    const Lesson& lesson = lessonOf(FTUESectionId::EndGateReadyToActivate);
    Driver game({.level = 1});
    beginTutorial(game, {lesson.section});
    digUpTo(game, 1000);
    game.wait(5);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
    for (IncomeGeneratorInstance* building : BuildingsByRow(game.service<IncomeGeneratorFactory>())) {
        if (building->GeneratorState() == IncomeGeneratorStates::Available) building->Unlock(false);
    }
    game.waitUntil("the lesson", [&] { return tutorialOf(game).ActiveFTUE() == lesson.section; }, 5);
}

TEST(Tutorial, APlayerFromLevelSixSeesNothingOfTheBeginningAndOneNewThingInFiveMinutes) {
    using enum FTUESectionId;
    Driver game({.level = 6, .isGuided = true});
    std::vector<FTUESectionId> lessons;
    double lastEnd = -1e9;
    const double between = 5 * 60 - 1;
    game.hear<StartedFTUEEvent>([&](const StartedFTUEEvent& started) {
        lessons.push_back(started.FTUESectionId);
        const bool belongsToTheLast = started.FTUESectionId == OnFirstPetWumbleActivation;
        if (!belongsToTheLast) EXPECT_GE(game.time() - lastEnd, between) << enumName(started.FTUESectionId);
    });
    game.hear<CompletedFTUEEvent>([&](const CompletedFTUEEvent& completed) {
        EXPECT_EQ(completed.FTUESectionId, lessons.back());
        lastEnd = game.time();
    });
    breakObstacles(game, 8);
    putOneToWork(game);
    Pupil pupil(game);
    pupil.playUntil("the rest", [&] { return game.time() > 1500; }, 1600);
    EXPECT_EQ(pupil.complaints, "");
    EXPECT_GE(lessons.size(), 5u);
    for (const FTUESectionId lesson : lessons) EXPECT_GT(lesson, AutomateFirstFactory);
}

// An event has its own first level and its own tutorial progress, in which nothing is completed.
TEST(Tutorial, DoesNotBeginAnewInsideAnEvent) {
    Driver game({.level = 6});
    enterEvent(game);
    game.backToLevel();
    beginTutorial(game, {FTUESectionId::OnNewGameStart});
    game.wait(3);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

TEST(Tutorial, WhoHasBeenInAnEventIsLedNeitherThereNorToThePassThatTheyUsedThere) {
    Driver game({.level = 6});
    enterEvent(game);
    game.backToLevel();
    beginTutorial(game, {FTUESectionId::LTE_CottonCanopy_FirstTimeEntry});
    Pupil(game).finish(FTUESectionId::LTE_CottonCanopy_FirstTimeEntry);
    game.backToLevel();
    game.service<BattlePassRewardPayout>().ClaimTier(0, false);
    game.service<GoldenDareDiriSpawner>().GainDareDiriReduction(60);
    game.service<GoldenDareDiriSpawner>().SpawnDareDiri();
    leaveEvent(game);
    game.backToLevel();
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(FTUESectionId::OnBattlePassFirstTime));
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(FTUESectionId::OnBattlePassGoldenDarediri));
    beginTutorial(game, {FTUESectionId::UnlockedLTE});
    game.wait(3);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
}

// A game update may add quarries, so the lesson on finishing the last one must be able to run again.
TEST(Tutorial, PraisesTheEndOfTheLastQuarryAgainOnceThereAreMore) {
    for (const int quarry : {6, lastQuarry}) {
        Driver game({.level = quarry});
        beginTutorial(game, {});  // marks all lessons as completed
        game.wait(1);
        EXPECT_EQ(tutorialOf(game).HasCompletedFTUE(FTUESectionId::AllQuarriesDone), quarry == lastQuarry);
    }
}

TEST(Tutorial, LeadsToTheEventsOnceOneIsOpen) {
    const Lesson& lesson = lessonOf(FTUESectionId::UnlockedLTE);
    Player player = lesson.player();
    player.date = sorbetOpens - TimeSpan::FromHours(2);
    Driver game(player);
    lesson.prepare(game);
    beginTutorial(game, {lesson.section});
    lesson.prepare(game);
    game.wait(3);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
    game.service<TimeService>().SkipActualTime(7300);
    game.backToLevel();
    lesson.prepare(game);
    game.waitUntil("the lesson begins", [&] { return bool(tutorialOf(game).ActiveFTUE()); });
}

TEST(Tutorial, SaysNothingOfAnEventThatIsOver) {
    const Lesson& lesson = lessonOf(FTUESectionId::LTE_Exit);
    Driver game(lesson.player());
    lesson.begin(game);
    game.pause(game.account().ActiveLTEData->EndDate - game.now() + TimeSpan::FromMinutes(1));
    game.backToLevel();
    game.wait(2);
    EXPECT_NE(tutorialOf(game).ActiveFTUE(), lesson.section);
}

TEST(Tutorial, ExplainsNoEventThatHasEndedWhileTheGuideSpoke) {
    const Lesson& lesson = lessonOf(FTUESectionId::LTE_Exit);
    Driver game(lesson.player());
    lesson.begin(game);
    game.account().ActiveLTEData->EndDate = game.now();
    game.wait(2);
    game.tapScreen(Screen::current().size() / 2);
    game.wait(1);
    EXPECT_FALSE(game.shows(TollmarkPanelIds::POPUP_LTE_INFO));
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
}

// The battle pass opens while its lesson still points at the button that opens it. During the lesson, the pass cannot
// be closed.
TEST(Tutorial, GoesOnWhenThePassOpensTooEarly) {
    using namespace TollmarkPanelIds;
    const Lesson& lesson = lessonOf(FTUESectionId::OnBattlePassFirstTime);
    Driver game(lesson.player());
    lesson.begin(game);
    game.wait(1);
    publish(UIShowBattlePassPopupEvent());
    Pupil(game).finish(lesson.section, 30);
}

// Plays at a normal pace until the first event, and prints when each lesson and offer appears. Check the output after
// moving lessons, offers or unlock levels.
TEST(LongTutorial, GuidesAPlayerUpToTheFirstEventWithSomethingNewInEachQuarry) {
    Driver game({.isNew = true, .isGuided = true});
    GreedyPlayer player(game);
    // Otherwise the player would find the shop before its lesson.
    player.leaveToTheGuide("AutoPlayerNode_ClaimFreeChest");
    Pupil pupil(game);
    std::map<FTUESectionId, int> lessons;
    std::map<int, int> newIn;  // number of new lessons and offers per quarry
    double begin = 0;
    const auto print = [&](const std::string& what) {
        ++newIn[game.level()];
        std::cout << format("Quarry {}, minute {:4.1f}: {}\n", game.level(), (game.time() - begin) / 60, what);
    };
    game.hear<LevelStartedEvent>([&](const LevelStartedEvent&) { begin = game.time(); });
    game.hear<UIShowOfferPopupEvent>([&](const UIShowOfferPopupEvent& offer) { print("offer " + offer.OfferID); });
    game.hear<UIShowRemoveAdsPopupEvent>([&](const UIShowRemoveAdsPopupEvent&) { print("offer without ads"); });
    game.hear<StartedFTUEEvent>([&](const StartedFTUEEvent& lesson) {
        ++lessons[lesson.FTUESectionId];
        print(enumName(lesson.FTUESectionId));
    });
    playGuided(player, pupil, 1.5,
               [&] { return lessons.contains(FTUESectionId::UnlockedLTE) || game.time() > 4 * 3600; });
    EXPECT_EQ(game.level(), 6);
    EXPECT_EQ(pupil.complaints, "");
    using enum FTUESectionId;
    for (const FTUESectionId id : {ActivateFirstFactory, EndGateReadyToActivate, StoreTutorial, IncomeBoostTutorial,
                                   OnFirstPetWumbleActivation, MagicChestObstacle, DareDirisTutorial, UnlockedLTE})
        EXPECT_EQ(lessons[id], 1) << enumName(id);
    for (int quarry = 1; quarry <= 6; ++quarry) EXPECT_GT(newIn[quarry], 0) << quarry;
}

class TutorialSection : public testing::TestWithParam<Lesson> {};

TEST_P(TutorialSection, ComesByItselfAndCanBeFollowed) {
    const Lesson& lesson = GetParam();
    for (const bool isWide : {false, true}) {
        SCOPED_TRACE(isWide ? "3:4" : "9:16");
        Driver game(lesson.player());
        if (isWide) Screen::current().resize({720, 960});
        lesson.begin(game);
        game.frameSeconds = Driver::uneven;
        Pupil pupil(game);
        if (!isWide) pupil.picturePrefix = "lesson_";
        pupil.finish(lesson.section);
        game.wait(0.5);
        EXPECT_TRUE(pupil.complaints.empty()) << pupil.complaints;
        EXPECT_TRUE(!lesson.isLearnt || lesson.isLearnt(game));
        for (const ScrollView* list : findAll<ScrollView>())
            EXPECT_TRUE(list->enabled()) << list->object().path() << " no longer scrolls";
    }
}
INSTANTIATE_TEST_SUITE_P(, TutorialSection, testing::ValuesIn(allLessons()), testing::PrintToStringParamName());
