// Tests the tutorial with players who do not follow the guide, or who are ahead of him.
#include <gtest/gtest.h>

#include "collections/api/MetaWumbleSettings.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Random.h"
#include "engine/canvas/screen.h"
#include "events/lte/event_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/LevelPanelIds.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardsPanelIds.h"
#include "rewards/chests/ChestSettings.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/refills/StoreService.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/lessons.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/api/PopupMessages.h"

namespace {
using enum FTUESectionId;

// Drags the tutorial's target to random places, taps at random points, or waits.
class ClumsyPlayer {
public:
    ClumsyPlayer(Driver& game, uint32_t seed) : _game(game), _random(seed) {}

    void act() {
        const PanelID top = _game.topPanel();
        if (top != TollmarkPanelIds::FTUE_DARKENATOR && top != TollmarkPanelIds::HUD) {
            _game.tryToLeave(_attempts++);
            return _game.wait(0.4);
        }
        _attempts = 0;
        const int deed = _random.NextInt(5);
        if (deed == 0)
            _game.wait(_random.Range(0.2f, 3.f));
        else if (deed == 1)
            _game.tapScreen(somewhere());
        else
            _game.swipe(whatIsToBeDragged().value_or(somewhere()), somewhere(), _random.Range(2, 15));
        _game.wait(0.3);
    }

private:
    Vec2 somewhere() { return Screen::current().size() * Vec2{_random.NextFloat(), _random.NextFloat()}; }
    std::optional<Vec2> whatIsToBeDragged() const {
        const FTUESection* lesson = tutorialOf(_game).ActiveFTUESection();
        const FTUEStep* step = lesson ? lesson->ActiveStep() : nullptr;
        FTUETarget* target = step ? step->TargetsHandler.FirstTarget() : nullptr;
        return target ? target->ScreenPosition() : std::nullopt;
    }

    Driver& _game;
    Random _random;
    int _attempts = 0;
};

void fillTheGround(Driver& game) {  // fills the free cells with workers
    for (int i = 0; i < 100; ++i) {
        const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
        if (!cell) return;
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 15, RewardBoxTypes::None, *cell, -1, true);
    }
}

void expectToBeFreeSoon(const Lesson& lesson, uint32_t seed) {
    SCOPED_TRACE(format("{} with seed {}", enumName(lesson.section), seed));
    Player sitter = lesson.player();
    sitter.seed = seed;
    Driver game(sitter);
    GreedyPlayer digger(game);
    digger.leavesLevels = false;
    for (int deeds = Random(seed).NextInt(60); deeds > 0; --deeds) digger.act();
    game.backToLevel();
    lesson.begin(game);
    if (seed % 2) fillTheGround(game);
    ClumsyPlayer player(game, seed);
    int step = activeStepOf(game);
    for (double began = game.time(); tutorialOf(game).ActiveFTUE() == lesson.section; player.act()) {
        if (std::exchange(step, activeStepOf(game)) != step) began = game.time();
        if (game.time() - began > 30) game.fail(format("Held in step {}", step));
    }
}

void pickUpCoins(Driver& game) {
    while (!game.service<LevelCurrencyFactory>().Instances().empty())
        game.tap(game.service<LevelCurrencyFactory>().Instances()[0]->Pos());
}
}  // namespace

// The tutorial's hand may choose its target while a misplaced worker is still returning to his cell. So paths must
// start at the cell, not at the worker's model.
TEST(Disobedience, WhoIsHeldElsewhereReachesWhatHeReachesFromHisCell) {
    Driver game({.level = 3});
    WorkerInstanceBase& worker = addWorker(game);
    const GridVector sweet = game.service<ObstacleFactory>().RemainingObstaclesByList().front()->IdPos();
    worker.SetModelPosition(sweet);
    EXPECT_FALSE(worker.IsClearPathToGridPosition(sweet));
    EXPECT_TRUE(worker.IsClearPathToGridPosition(worker.Pos()));
}

TEST(Disobedience, TheFourthDropInVainEndsADrag) {
    const struct {
        FTUESectionId section;
        int step;
    } drags[] = {{OnNewGameStart, 5}, {OnNewGameStart, 16}, {DareDirisTutorial, 4}, {OnFirstPetWumbleActivation, 2}};
    for (const auto& [section, step] : drags) {
        SCOPED_TRACE(format("{} {}", enumName(section), step));
        const Lesson& lesson = lessonOf(section);
        Driver game(lesson.player());
        lesson.begin(game);
        Pupil(game).playUpTo(section, step);
        for (int drop = 1; drop <= 4; ++drop) {
            game.wait(0.7);
            ASSERT_EQ(activeStepOf(game), step) << drop;
            const auto& targets = tutorialOf(game).ActiveFTUESection()->ActiveStep()->TargetsHandler.Targets;
            const Vec2 mover = *targets[0]->ScreenPosition();
            game.swipe(mover, mover - Vec2{0, 0.12f * Screen::current().size().y}, 8);
        }
        game.wait(0.5);
        EXPECT_NE(activeStepOf(game), step);
        if (section != OnNewGameStart) continue;
        ASSERT_EQ(game.service<WorkerFactory>().TotalActiveWorkers(), 1) << "two have merged";
        if (step == 5) EXPECT_TRUE(game.service<WorkerFactory>()[0].TargetPos()) << "he digs where the hand leads";
    }
}

TEST(Disobedience, WhoTouchesOtherThingsForLongIsFreeAndHasTheGift) {
    const Lesson& lesson = lessonOf(MagicChestObstacle);
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil pupil(game);
    pupil.playUpTo(lesson.section, 3);
    const double begin = game.time();
    while (tutorialOf(game).ActiveFTUE() && game.time() < begin + 30) {
        game.tapScreen({5, Screen::current().size().y / 2});
        game.wait(1);
    }
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
    EXPECT_LT(game.time() - begin, 20);
    EXPECT_TRUE(game.service<StoreService>().GiftedChest());
}

TEST(Disobedience, ALessonThatWasCutShortTwiceIsDoneAndGivesItsRest) {
    for (const bool isKilled : {true, false}) {
        const Lesson& lesson = lessonOf(OnObstacleDestroyedFirstTime);
        Driver game(lesson.player());
        lesson.begin(game);
        for (const bool hasHeldBefore : {false, true}) {
            EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(lesson.section));
            game.waitUntil("the lesson", [&] { return activeStepOf(game) >= 0; });
            isKilled ? game.kill() : game.close();
            comeBackGuided(game);
            game.wait(0.2);
            EXPECT_EQ(tutorialOf(game).HasCompletedFTUE(lesson.section), hasHeldBefore);
        }
        game.wait(3);
        EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
        EXPECT_EQ(game.service<WorkerFactory>().GetWorkforce().size(), 1u);
    }
}

TEST(Disobedience, WhoHurriesTheGuideStillSeesTheBagThatHeExplains) {
    const Lesson& lesson = lessonOf(TimeSkipConsumableTutorial);
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil(game).playUpTo(lesson.section, 3);  // this step is a short pause
    game.wait(0.2);
    game.tapScreen(Screen::current().size() / 2, 0.1);  // an impatient tap in the middle of the screen
    game.wait(0.4);
    EXPECT_EQ(activeStepOf(game), 4);
    EXPECT_TRUE(game.shows(TollmarkPanelIds::POPUP_INVENTORY_USE));
}

TEST(Disobedience, ALessonThatWasCutShortTwiceGivesNothingAgain) {
    const Lesson& lesson = lessonOf(TimeSkipConsumableTutorial);
    Driver game(lesson.player());
    lesson.begin(game);
    const auto gifts = [&] { return game.service<InventoryService>().GetPlayerInventory()->Count(); };
    Pupil(game).playUpTo(lesson.section, 1);
    const int given = gifts();
    EXPECT_GT(given, 0);
    for (int i = 0; i < 2; ++i) {
        game.waitUntil("the lesson", [&] { return activeStepOf(game) > 0; });
        game.close();
        comeBackGuided(game);
    }
    game.waitUntil("its end", [&] { return tutorialOf(game).HasCompletedFTUE(lesson.section); });
    EXPECT_EQ(gifts(), given);
}

TEST(Disobedience, NewsThatWereCutShortGoOnWithoutNewPeace) {
    for (const FTUESectionId section : {LuckyWheel, DareDirisTutorial, UnlockVizeDozid}) {
        SCOPED_TRACE(enumName(section));
        const Lesson& lesson = lessonOf(section);
        Player player = lesson.player();
        player.hadPeace = false;
        Driver game(player);
        lesson.begin(game);
        Pupil(game).playUpTo(section, 2);
        game.close();
        comeBackGuided(game);
        game.waitUntil("the lesson", [&] { return tutorialOf(game).ActiveFTUE() == section; }, 5);
    }
}

TEST(Disobedience, WhoDigsFastInTheFirstEventIsGreetedAndThenLeftInPeace) {
    Driver game(eventPlayer());
    enterEvent(game);
    game.backToLevel();
    const auto& lessons = game.record<StartedFTUEEvent>();
    const auto& pages = game.record<UIShowInfoPopupEvent>();
    beginTutorial(game, {LTE_CottonCanopy_FirstTimeEntry, LTE_Exit, OnBattlePassLTE});
    Pupil pupil(game);
    pupil.finish(LTE_CottonCanopy_FirstTimeEntry);
    breakObstacles(game, 8);
    const double greeted = game.time();
    pupil.playUntil("peace", [&] { return game.time() > greeted + 100; }, 110);
    EXPECT_EQ(lessons.size() + pages.size(), 1u);
    pupil.playUntil("all of it", [&] { return lessons.size() == 3 && pages.size() >= 2; }, 900);
    EXPECT_TRUE(pages.at(0).ShowFlagInfoGraph);
}

TEST(Disobedience, WhoMaximisesTheWindowAtAStartIsGreetedBeforeALesson) {
    const Lesson& lesson = lessonOf(LuckyWheel);
    Player player = lesson.player();
    player.isGuided = true;
    player.collectsEarnings = false;
    Driver game(player);
    lesson.begin(game);
    game.close();
    const auto& lessons = game.record<StartedFTUEEvent>();
    game.launch(TimeSpan::FromHours(8));
    const Vec2 size = Screen::current().size();
    for (int frame = 0; frame < 400 && !game.shows(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS); ++frame) {
        Screen::current().resize(frame % 2 ? size : Vec2{1920, 1080});
        game.frame();
        ASSERT_TRUE(lessons.empty());
    }
    Screen::current().resize(size);
    game.tap(TollmarkPanelIds::POPUP_OFFLINE_EARNINGS, "Collect");
    game.waitUntil("the lesson", [&] { return !lessons.empty(); });
}

// When this lesson is interrupted, it starts over. After a second interruption, it must count as completed.
TEST(Disobedience, AKillCountsAlsoInALessonThatBeginsAnew) {
    const Lesson& lesson = lessonOf(OnFirstPetWumbleActivation);
    Driver game(lesson.player());
    lesson.begin(game);
    for (const bool hasHeldBefore : {false, true}) {
        game.waitUntil("the lesson", [&] { return activeStepOf(game) == 2; });
        game.kill();
        comeBackGuided(game);
        game.wait(0.2);
        EXPECT_EQ(tutorialOf(game).HasCompletedFTUE(lesson.section), hasHeldBefore);
    }
}

TEST(Disobedience, WhoCutTheFirstLessonShortTwiceLearnsLaterHowTwoMerge) {
    for (const bool hasMerged : {false, true}) {
        Driver game({.isNew = true, .isGuided = true});
        for (int i = 0; i < 2; ++i) {
            game.waitUntil("the lesson", [&] { return activeStepOf(game) >= 0; });
            game.close();
            comeBackGuided(game);
        }
        for (const int level : {0, 0, hasMerged ? 1 : 0}) addWorker(game, level);
        breakObstacles(game, 1);
        Pupil pupil(game);
        pupil.finish(OnObstacleDestroyedFirstTime);
        game.wait(1);
        EXPECT_EQ(game.service<WorkerFactory>().TotalActiveWorkers(), hasMerged ? 4 : 3);
        EXPECT_EQ(pupil.complaints, "");
    }
}

TEST(Disobedience, WhoIsQuickerThanTheGuideGetsWhatHeGives) {
    const struct {
        FTUESectionId section;
        void (*beQuick)(Driver& game);
    } cases[] = {
        {OnObstacleDestroyedFirstTime, pickUpCoins},
        {AutomateFirstFactory,
         [](Driver& game) {
             IncomeGeneratorInstance& bakery = *BuildingsByRow(game.service<IncomeGeneratorFactory>())[1];
             publish(AutomateFactoryFromUIEvent{bakery.IdPos()});
             game.wait(1);
             game.backToLevel();
             ASSERT_EQ(bakery.GeneratorState(), IncomeGeneratorStates::Automated);
         }},
        {MagicChestObstacle,
         [](Driver& game) {
             game.tap(FindMagicChest(game.service<LevelChestFactory>())->Pos());
             game.wait(0.5);
             game.backToLevel();
             ASSERT_FALSE(FindMagicChest(game.service<LevelChestFactory>()));
         }},
        {MagicObstacle,
         [](Driver& game) {
             const MetaObstacleInstance& bell = game.service<MetaObstacleFactory>().MetaObstacles()[0];
             publish(ActivationFromUiEvent{bell.IdPos(), ActivationObjectTypes::MetaObstacle});
             game.wait(1);
             game.backToLevel();
             ASSERT_TRUE(bell.IsRemoved);
         }},
    };
    for (const auto& [section, beQuick] : cases) {
        SCOPED_TRACE(enumName(section));
        const Lesson& lesson = lessonOf(section);
        Driver game(lesson.player());
        lesson.prepare(game);
        beQuick(game);
        EXPECT_TRUE(!lesson.unlocks || game.service<SystemUnlockingService>().CheckIsUnlocked(*lesson.unlocks));
        beginTutorial(game, {section});
        Pupil pupil(game);
        pupil.finish(section);
        game.wait(0.5);
        EXPECT_TRUE(lesson.isLearnt(game));
        EXPECT_EQ(pupil.complaints, "");
    }
}

TEST(Disobedience, WhoHasUpgradedACardNeedsNoLessonOnIt) {
    Driver game({.level = 1});
    beginTutorial(game, {AutomateFirstFactory});
    publish(GrantCardsEvent{.AllCardsToGrant = {{"FudgeCard", 50}}});
    game.grant(CurrencyTypes::Elixir, 1000);
    EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(AutomateFirstFactory));
    publish(UpgradeCardEvent{"FudgeCard"});
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(AutomateFirstFactory));
}

TEST(Disobedience, WhoOwnsACardFindsTheCardsOpenAlsoInAnOldSave) {
    for (const bool ownsOne : {true, false}) {
        Driver game({.level = 1, .save = [ownsOne](AccountData& account) {
                         auto& cards = account.MainCampaignData->AllCardData->CardSaveDataList;
                         cards.clear();
                         if (ownsOne) cards.emplace_back(CardSaveData{.CardID = "FudgeCard"});
                     }});
        EXPECT_EQ(game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::CardsScreen), ownsOne);
    }
}

TEST(Disobedience, WhoOwnsAWumbleCanBuyMagicChestsAlsoInAnOldSave) {
    for (const bool ownsOne : {true, false}) {
        Driver game({.level = 5, .save = [ownsOne](AccountData& account) {
                         CampaignData& campaign = *account.MainCampaignData;
                         std::erase(campaign.SystemUnlockData->UnlockedSystems, SystemUnlockingTypes::MagicStoreChest);
                         auto& wumbles = campaign.AllMetaWumbleSaveData->SaveDataList;
                         wumbles.clear();
                         const Asset<MetaWumbleSettings> all("settings/collections/MetaWumbles");
                         const ElementId first = all->AllMetaWumbles[0]->Id;
                         if (ownsOne) wumbles.emplace_back(MetaWumbleSaveData{.ID = first, .Level = 1});
                     }});
        EXPECT_EQ(game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::MagicStoreChest),
                  ownsOne);
    }
}

TEST(Disobedience, AClumsyPlayerIsNotHeldInADrag) {
    for (const FTUESectionId drag : {OnNewGameStart, OnFirstPetWumbleActivation, DareDirisTutorial})
        expectToBeFreeSoon(lessonOf(drag), 1);
}

// A player who never pauses gets most lessons only after doing what they teach.
class LongDisobedience : public testing::TestWithParam<uint32_t> {};

TEST_P(LongDisobedience, AfterSevenQuarriesTheEagerHasWhatTheObedientHas) {
    const FTUESectionId gifts[] = {OnObstacleDestroyedFirstTime, AutomateFirstFactory,
                                   TimeSkipConsumableTutorial,   DareDirisTutorial,
                                   MagicChestObstacle,           MagicObstacle};
    const SystemUnlockingTypes places[] = {SystemUnlockingTypes::CardsScreen, SystemUnlockingTypes::MagicStoreChest,
                                           SystemUnlockingTypes::DareDiris};
    for (const double pause : {1.5, 0.05}) {
        SCOPED_TRACE(pause);
        Driver game({.isNew = true, .isGuided = true, .seed = GetParam()});
        GreedyPlayer player(game);
        Pupil pupil(game);
        playGuided(player, pupil, pause, [&] { return game.level() == 8 || game.time() > 8 * 3600; });
        game.backToLevel();
        for (const FTUESectionId gift : gifts) EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(gift)) << enumName(gift);
        for (const SystemUnlockingTypes place : places)
            EXPECT_TRUE(game.service<SystemUnlockingService>().CheckIsUnlocked(place)) << enumName(place);
        EXPECT_EQ(pupil.complaints, "");
    }
}
INSTANTIATE_TEST_SUITE_P(, LongDisobedience, testing::Range(1u, 4u), testing::PrintToStringParamName());

class LongClumsyPlayer : public testing::TestWithParam<Lesson> {};

TEST_P(LongClumsyPlayer, IsNeverHeldForMoreThanHalfAMinute) {
    for (uint32_t seed = 1; seed <= 12; ++seed) EXPECT_NO_THROW(expectToBeFreeSoon(GetParam(), seed));
}
INSTANTIATE_TEST_SUITE_P(, LongClumsyPlayer, testing::ValuesIn(allLessons()), testing::PrintToStringParamName());
