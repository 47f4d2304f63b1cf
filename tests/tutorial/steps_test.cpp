// Tests the tutorial's steps and FTUEService in a running level. Many tests define their own section.
#include <gtest/gtest.h>

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "analytics/api/FTUEAnalyticEvent.h"
#include "core/save/SaveMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/draw/device.h"
#include "engine/world/world_view.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/WorkerMessages.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/workers/WorkerAutoPlacement.h"
#include "level/workers/WorkerFactory.h"
#include "outside/dialog/LocalWebsite.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/refills/FreeChestFactory.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUEService.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/lessons.h"
#include "tutorial/overlay/FTUEArrow.h"
#include "tutorial/overlay/FTUEShade.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/FTUETarget.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels/UIPanelService.h"
#include "ui/pointers/FTUEHand.h"

namespace {
namespace Ids = TollmarkPanelIds;

// A game in which the first tutorial section consists of these steps.
struct Scripted : Driver {
    explicit Scripted(const std::string& steps, int level = 5)
        : Driver(
              {.level = level,
               .content = {{"tutorial/sections/beginning/OnNewGameStart.json",
                            R"({"type": "FTUESection", "SectionId": "OnNewGameStart", "Steps": [)" + steps + "]}"}}}) {}
    void begin() {
        FTUEService::FTUEEnabled = true;
        publish(RequestFTUEStartEvent{FTUESectionId::OnNewGameStart});
        wait(0.2);
    }
    double secondsToItsEnd() {
        const double start = time();
        waitUntil("the end of the section", [this] { return !tutorialOf(*this).ActiveFTUE(); });
        return time() - start;
    }
};

std::string stepAt(std::string_view step, std::string_view targets, std::string_view more = "") {
    return format(R"({{"type": "FTUEStep_{}", "TargetsHandler": {{"_darkenatorType": "Normal", "Targets": [{}] {}}}}})",
                  step, targets, more);
}
const std::string settingsButton = R"({"type": "FTUETarget_UIButton", "_targetPath": "HUD/Main/Settings"})";
const std::string twoWorkers = R"({"type": "FTUETarget_LowestLevelWorker"}, {"type": "FTUETarget_HighestLevelWorker"})";
const std::string clickSettings = stepAt("WaitClickButton", settingsButton),
                  mergeTwo = stepAt("MergeWorkers", twoWorkers);

void addPair(Driver& game) {
    addWorker(game, 1);
    addWorker(game, 1);
}
Vec2 middleOfHud(Driver& game, const char* path) {
    const Rectangle& element = *game.find(Ids::HUD, path).rectangle();
    return element.toScreen(element.rect().center());
}
}  // namespace

TEST(TutorialSteps, GiveUpWhatThePlayerCannotDo) {
    const struct {
        std::string step;
        void (*before)(Driver&), (*meanwhile)(Driver&);
        const char* reason;
        double seconds = 3;
    } cases[] = {
        {clickSettings, nullptr,
         [](Driver& game) { game.find(Ids::HUD, "Settings").get<Button>()->setInteractable(false); }, "is disabled"},
        {clickSettings, nullptr,
         [](Driver& game) { game.find(Ids::HUD, "Settings").rectangle()->setAnchoredPosition({900, 0}); },
         "off the screen"},
        {clickSettings, nullptr, [](Driver& game) { game.find(Ids::HUD, "Settings").setActive(false); },
         "is turned off", 1},
        {clickSettings, nullptr, [](Driver& game) { game.service<UIPanelService>().Show(Ids::POPUP_CREDITS); },
         "a popup has come up"},
        {R"({"type": "FTUEStep_WaitClickButton", "_temporarilyCopyOntoDarkenator": false,
             "TargetsHandler": {"_darkenatorType": "Normal", "Targets": [)" +
             settingsButton + "]}}",
         nullptr, nullptr, "is covered"},
        {mergeTwo, [](Driver& game) { addPair(game), addWorker(game, 0); }, nullptr, "has no partner"},
        {mergeTwo, [](Driver& game) { addPair(game), addWorker(game, 4); }, nullptr, "leads to the wrong place"},
        {mergeTwo, addPair, [](Driver&) { publish(MoveCameraToPosEvent{.Pos = {0, 5}}); }, "target is covered"},
        {mergeTwo, addPair, [](Driver&) { publish(MoveCameraToPosEvent{.Pos = {0, 30}}); }, "out of view"},
        {stepAt("GetDareDiriToTargetObstacle", R"({"type": "FTUETarget_LowestLevelDareDiri"})"),
         [](Driver& game) {
             game.service<DareDirisFactory>().CreateDareDiriInstance(0, RewardBoxTypes::None, {3, -1}, {});
         },
         [](Driver& game) { digUpTo(game, 8); }, "no obstacle is in reach", 2},
        {stepAt("WaitTapObstacle", R"({"type": "FTUETarget_LevelMagicChestReward"})"), nullptr, nullptr, "is gone"},
        {stepAt("ScrollCameraToEvilWumble", ""), nullptr, nullptr, "has not come", 10},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.reason);
        Scripted game(each.step, 1);
        const Pupil pupil(game);
        if (each.before) each.before(game);
        game.begin();
        if (each.meanwhile) each.meanwhile(game);
        EXPECT_NEAR(game.secondsToItsEnd(), each.seconds, 0.4);
        EXPECT_PRED_FORMAT2(testing::IsSubstring, each.reason, pupil.complaints);
        EXPECT_EQ(std::ranges::count(pupil.complaints, '\n'), 1);
    }
}

TEST(TutorialSteps, OnlyTheButtonOfAClickAnswers) {
    Scripted game(clickSettings);
    game.begin();
    game.tapScreen(middleOfHud(game, "Tabs/Cards"));
    game.back();
    game.wait(20);
    EXPECT_EQ(game.topPanel(), Ids::FTUE_DARKENATOR);
    EXPECT_FALSE(game.shows(Ids::POPUP_EXIT));
    EXPECT_TRUE(game.sees(Ids::HUD, "Main/Hire"));
    EXPECT_GT(*InputService::BlockMapScroll, 0);

    game.tapScreen(middleOfHud(game, "Settings"));
    game.waitFor(Ids::POPUP_SETTINGS);
    EXPECT_FALSE(tutorialOf(game).FTUEActive());
    EXPECT_FALSE(game.canTap(Ids::HUD, "Settings")) << "it lies behind popups again";
    game.backToLevel();
    EXPECT_TRUE(game.canTap(Ids::HUD, "Settings"));
}

TEST(TutorialSteps, AWorkerThatIsDroppedElsewhereGoesBack) {
    Scripted game(mergeTwo);
    addPair(game);
    const auto& workers = game.service<WorkerFactory>();
    const GridVector first = workers[0].Pos(), second = workers[1].Pos(), elsewhere{4, -1};
    game.begin();
    game.drag(first, elsewhere);
    game.drag(second, elsewhere);
    EXPECT_EQ(workers[0].Pos(), first);
    EXPECT_EQ(workers[1].Pos(), second);
    EXPECT_TRUE(tutorialOf(game).FTUEActive());
    game.drag(second, first + GridVector{0, 1});  // slightly too high, on the tip of the other worker's cap
    EXPECT_FALSE(tutorialOf(game).FTUEActive());
    EXPECT_EQ(workers.TotalActiveWorkers(), 1);
}

// The hole in the overlay gets its size from the worker's bounding box in the last drawn frame, so this test has to
// draw. Right after a drag, that box may still be at the worker's old position.
TEST(TutorialSteps, TheHoleKeepsItsSizeWhenAWorkerGoesBack) {
    const Device device(Device::Kind::Offscreen, 270, 480);
    Scripted game(mergeTwo);
    addPair(game);
    Game::current().phase(Phase::Draw).add({Life::always(), [&device] { WorldView::drawAll(device.screen()); }});
    game.begin();
    game.wait(1);
    const FTUEShade& shade = *game.find(Ids::FTUE_DARKENATOR).getBelow<FTUEShade>();
    const Vec2 before = shade.Holes()[0].size();
    game.swipe(shade.Holes()[0].center(), middleOfHud(game, "Main/Hire/Button"), 20);
    game.wait(1);
    const Vec2 after = shade.Holes()[0].size();
    EXPECT_NEAR(after.x, before.x, 2);
    EXPECT_NEAR(after.y, before.y, 2);
    game.close();
}

TEST(TutorialSteps, ATargetThatWasScrolledAwayIsBroughtBack) {
    Scripted game(stepAt("MergeWorkers", twoWorkers, R"(, "_swipeGestureMovementSpeed": 600)"));
    addPair(game);
    game.lookAt({3, 0, 25});
    game.begin();
    Pupil pupil(game);
    pupil.finish(FTUESectionId::OnNewGameStart);
    EXPECT_EQ(pupil.complaints, "");
    EXPECT_EQ(game.service<WorkerFactory>().TotalActiveWorkers(), 1);
}

TEST(TutorialSteps, PointersAndHolesWaitForTheirTarget) {
    Scripted game(stepAt("WaitTapScreen", R"({"type": "FTUETarget_HighestLevelWorker"})",
                         R"(, "_arrowPositions": ["AboveDarkenatorTarget"])"));
    game.begin();
    const FTUEShade& shade = *game.find(Ids::FTUE_DARKENATOR).getBelow<FTUEShade>();
    EXPECT_FALSE(overlayOf(game).HandFTUE().PointsAt() || overlayOf(game).ArrowFTUE().PointsAt() ||
                 !shade.Holes().empty());
    addWorker(game);
    game.wait(0.5);
    const Vec2 worker = overlayOf(game).HandFTUE().PointsAt().value();
    EXPECT_EQ(overlayOf(game).ArrowFTUE().PointsAt(), worker);
    EXPECT_EQ(shade.CoverAt(worker), 0);
    EXPECT_EQ(shade.CoverAt(worker + Vec2{0, 200}), 1);
}

TEST(TutorialSteps, TheHandAndTheArrowVisitSeveralTargetsInTurn) {
    Scripted game(stepAt(
        "WaitTapScreen", settingsButton + R"(, {"type": "FTUETarget_UIButton", "_targetPath": "HUD/Tabs/Shop"})",
        R"(, "_multipleTargetsRenderType": "AlternateBetweenTargets", "_arrowPositions": ["BelowDarkenatorTarget"])"));
    game.begin();
    const Vec2 first = middleOfHud(game, "Settings"), second = middleOfHud(game, "Tabs/Shop");
    const struct {
        double after;
        std::optional<Vec2> hand, arrow;
    } moments[] = {{1, {}, first}, {1.5, first, second}, {2.7, second, first}, {3.5, first, first}};
    for (const auto& [after, hand, arrow] : moments) {
        game.wait(after);
        EXPECT_TRUE(overlayOf(game).HandFTUE().PointsAt() == hand) << after;
        EXPECT_TRUE(overlayOf(game).ArrowFTUE().PointsAt() == arrow) << after;
    }
}

TEST(TutorialSteps, TheSideButtonsFoldAndUnfold) {
    const auto at = [](const char* path) {
        return format(R"({{"type": "FTUETarget_SceneObject", "_targetPath": "{}"}})", path);
    };
    const std::string wait = R"(, {"type": "FTUEStep_WaitSeconds", "_waitSeconds": 1})";
    Scripted game(stepAt("CloseAllExpandableTab", at("HUD/Main")) + wait + ", " +
                      stepAt("OpenExpandableTab", at("HUD/Main/Right")) + wait,
                  8);
    const auto isFolded = [&](const char* group) { return game.sees(Ids::HUD, format("{}/Arrow/Folded", group)); };
    game.begin();
    EXPECT_TRUE(isFolded("Left") && isFolded("Right"));
    game.secondsToItsEnd();
    EXPECT_TRUE(isFolded("Left"));
    EXPECT_FALSE(isFolded("Right"));
}

TEST(TutorialSteps, GoldIsToppedUpToOneMoreThanThePrice) {
    Scripted game(R"({"type": "FTUEStep_GivePlayerCurrency", "_currencyType": "Gem", "_amountToGrantDirectly": 10},
                     {"type": "FTUEStep_GivePlayerCurrency", "_currencyGrantType": "GrantCurrencyToUpgradeCard"},
                     {"type": "FTUEStep_GivePlayerCurrency", "_currencyType": "Elixir", "_amountToGrantDirectly": 50},
                     {"type": "FTUEStep_GivePlayerCurrency", "_currencyGrantType": "GrantCurrencyToUpgradeCard"})",
                  1);
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.begin();
    game.secondsToItsEnd();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems + 11);
    EXPECT_EQ(game.wallet(CurrencyTypes::Elixir), 101 + 51) << "who has more than the price keeps it";
}

TEST(TutorialSteps, OneThatFailsIsLoggedAndReportedAndTheNextOneRuns) {
    Scripted game(R"({"type": "FTUEStep_SpawnDerizurodoru"}, {"type": "FTUEStep_WaitSeconds", "_waitSeconds": 30})");
    game.expectError("Nolberg Error: FTUE Generic Run: OnNewGameStart");
    const auto& reports = game.record<FTUEAnalyticEvent>();
    game.begin();
    publish(RequestFTUECancelEvent());
    std::string told;
    for (const auto& [report] : reports) told += format("{} {} {}; ", report.seq, report.step, report.status);
    EXPECT_EQ(told,
              "1 SpawnDerizurodoru STARTED; 1 SpawnDerizurodoru COMPLETED; "
              "2 WaitSeconds - Wait 30(s) STARTED; 2 WaitSeconds - Wait 30(s) COMPLETED; ");
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(FTUESectionId::OnNewGameStart));
}

TEST(TutorialSteps, ASectionThatIsCutShortLetsGatesBreakAgain) {
    const Lesson& lesson = lessonOf(FTUESectionId::TimeSkipTutorial);
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil(game).playUpTo(lesson.section, 1);
    const auto& obstacles = game.service<ObstacleFactory>().RemainingObstaclesByList();
    const auto isSafe = [](const ObstacleInstance* each) { return each->IsAStructure() && !each->CanBeDestroyed; };
    EXPECT_TRUE(std::ranges::any_of(obstacles, isSafe));
    tutorialOf(game).CancelFTUE();
    EXPECT_FALSE(std::ranges::any_of(obstacles, isSafe));
}

static const std::string giveGemsAndWait =
    R"({"type": "FTUEStep_GivePlayerCurrency", "_currencyType": "Gem"}, {"type": "FTUEStep_WaitTapScreen"})";

TEST(TutorialSteps, AKilledGameForgetsAGiftWithItsSection) {
    Scripted game(giveGemsAndWait);
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.begin();
    publish(SaveGameEvent{});
    game.wait(1);
    game.kill();
    game.start();
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
    EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(FTUESectionId::OnNewGameStart));
}

TEST(TutorialSteps, ASectionThatIsCutShortComesAgainAndUnlocksItsSystem) {
    Scripted game(R"({"type": "FTUEStep_WaitTapScreen"},
        {"type": "FTUEStep_UnlockGameFeature", "_selectedFeatureToUnlock": "CardsScreen"})",
                  1);
    game.begin();
    EXPECT_FALSE(game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::CardsScreen));
    game.restart();
    game.begin();
    Pupil(game).finish(FTUESectionId::OnNewGameStart);
    EXPECT_TRUE(game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::CardsScreen));
}

TEST(TutorialSteps, AFreeChestIsGivenOnlyToWhoHasNone) {
    Scripted game(R"({"type": "FTUEStep_GivePlayerFreeChest"})");
    auto& chests = game.service<FreeChestFactory>();
    ASSERT_EQ(chests.GetFreeChestAmount(), 1);
    game.begin();
    EXPECT_EQ(chests.GetFreeChestAmount(), 1);
}

TEST(TutorialSteps, WhoTapsOnAtSomethingElseStillSeesTheLineAndTheExplanation) {
    Scripted game(R"({"type": "FTUEStep_WaitTapScreen", "Dialogue": "Guide_Bone"},
                     {"type": "FTUEStep_ShowInfoGraphic", "_jubbleBoneRaceInfoGroup": true})");
    game.begin();
    const auto tapFor = [&](double seconds) {
        for (const double end = game.time() + seconds; game.time() < end; game.wait(0.2)) game.tapScreen({20, 20});
    };
    tapFor(1.8);
    EXPECT_EQ(activeStepOf(game), 0);
    for (const double limit = game.time() + 2; !game.shows(Ids::POPUP_LTE_INFO);) {
        ASSERT_LT(game.time(), limit) << "he is not held up for long";
        tapFor(0.1);
    }
    tapFor(0.6);
    EXPECT_TRUE(game.shows(Ids::POPUP_LTE_INFO));
    tapFor(1);
    EXPECT_FALSE(game.shows(Ids::POPUP_LTE_INFO));
}

TEST(TutorialSteps, TheBoxMakesWayForItsTarget) {
    Scripted game(R"({"type": "FTUEStep_WaitTapScreen", "Dialogue": "Guide_HireAgain", "DialogueDisplayPos": [0, -600],
        "TargetsHandler": {"Targets": [{"type": "FTUETarget_UIButton", "_targetPath": "HUD/Main/Hire/Button"}]}})");
    game.begin();
    game.wait(1);
    const Rectangle &box = *game.find(Ids::FTUE_DIALOGUE, "Box").rectangle(),
                    &hire = *game.find(Ids::HUD, "Main/Hire/Button").rectangle();
    EXPECT_GT(box.toScreen(box.rect().corner(0)).y, hire.toScreen(hire.rect().corner(2)).y);
}

TEST(TutorialSteps, AClosedWindowKeepsAGiftAndDoesNotPayItAgain) {
    Scripted game(giveGemsAndWait);
    game.begin();
    const double gems = game.wallet(CurrencyTypes::Gem);
    game.restart();
    game.begin();
    Pupil(game).finish(FTUESectionId::OnNewGameStart);
    EXPECT_EQ(game.wallet(CurrencyTypes::Gem), gems);
}

TEST(TutorialSteps, AKilledGameDoesNotPayTimeSkipsAgain) {
    const Lesson& lesson = lessonOf(FTUESectionId::TimeSkipConsumableTutorial);
    Driver game(lesson.player());
    lesson.begin(game);
    game.wait(1);
    const auto skips = [&] { return game.service<InventoryService>().CountOf(ElementId(41010)); };
    const int withTheGift = skips();
    game.kill();
    comeBackGuided(game);
    EXPECT_EQ(skips(), withTheGift);
    Pupil(game).finish(lesson.section);
    EXPECT_EQ(skips(), withTheGift);
    EXPECT_TRUE(tutorialOf(game).HasCompletedFTUE(lesson.section));
}

TEST(TutorialSteps, NoneBeginsAndNothingIsTouchedUnderASheetOfThePlatform) {
    const Lesson& lesson = lessonOf(FTUESectionId::LuckyWheel);
    Driver game({.level = lesson.level});
    const GridVector cell = addWorker(game).Pos();
    game.lookAt(cell.ToVec3XZ());
    const auto& released = game.record<WorkerReleasedFromPlayerTouchEvent>();
    publish(WebPageOpened{std::string(LocalWebsite::Site) + "survey"});
    game.frame();
    game.tapScreen(WorldCamera()->toScreen(cell.ToVec3XZ() + Vec3{0, 0.4f, 0}));
    EXPECT_TRUE(released.empty());

    beginTutorial(game, {lesson.section});
    game.wait(3);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
    game.back();
    game.wait(3);
    EXPECT_EQ(tutorialOf(game).ActiveFTUE(), lesson.section);
}

TEST(TutorialSteps, TheGuideAndHisBoxStayInsideAWideWindow) {
    for (const char* place : {"-740", "740"}) {
        Scripted game(format(
            R"({{"type": "FTUEStep_WaitTapScreen", "Dialogue": "Guide_Welcome", "DialogueDisplayPos": [0, {}]}})",
            place));
        game.begin();
        for (const float height : {960.f, 720.f}) {  // resizes the window while the guide is speaking
            Screen::current().resize({720, height});
            game.wait(2);
            for (const Rectangle* part : game.find(TollmarkPanelIds::FTUE_DIALOGUE, "Box").allBelow<Rectangle>()) {
                EXPECT_GE(part->toScreen(part->rect().corner(0)).y, 0) << part->object().path();
                EXPECT_LE(part->toScreen(part->rect().corner(2)).y, height) << part->object().path();
            }
        }
    }
}

TEST(TutorialSteps, NothingComesUnaskedWhenTheNextSectionHasBegunBeforeTheEndOfTheLastIsTold) {
    Driver game;
    auto& state = game.service<GameStateService>();
    publish(StartedFTUEEvent{FTUESectionId::StoreTutorial});
    publish(StartedFTUEEvent{FTUESectionId::LuckyWheel});
    publish(CompletedFTUEEvent{FTUESectionId::StoreTutorial});
    game.wait(1);
    EXPECT_FALSE(state.IsOnMainHudAndNotInteracting(true));
    publish(CompletedFTUEEvent{FTUESectionId::LuckyWheel});
    game.wait(1);
    EXPECT_TRUE(state.IsOnMainHudAndNotInteracting(true));
}

TEST(TutorialSteps, TheHandLeadsWhereNobodyStandsInTheWay) {
    Scripted game(
        stepAt("GetWorkerToTargetObstacle",
               R"({"type": "FTUETarget_LowestLevelWorker"}, {"type": "FTUETarget_ClosestApplicableObstacleToExit"})",
               R"(, "_handOffsets": [[0, 0], [0, 0]], "_swipeGestureMovementSpeed": 600)"),
        1);
    addWorker(game);
    game.begin();
    const auto end = [&] {
        const FTUEStep& step = *tutorialOf(game).ActiveFTUESection()->ActiveStep();
        return ToGridVector(step.TargetsHandler.Targets[1]->GetTargetObject()->position());
    };
    const GridVector first = end();
    putToWork(game, addWorker(game, 2), first);
    EXPECT_NE(end(), first);
    Pupil(game).finish(FTUESectionId::OnNewGameStart);
}

static void crowdTheQuarry(Driver& game) {  // puts a worker at every free place to dig
    while (const auto place = game.service<WorkerAutoPlacement>().GetBestFreePlace()) {
        WorkerInstanceBase& worker = addWorker(game, 9);
        worker.SetModelPosition(place->NewPosition);
        worker.SetPositionAndTarget(place->NewPosition, place->NewTarget, true);
    }
}

TEST(TutorialSteps, ThePetIsLedToWorkWhereEveryPlaceIsTaken) {
    Lesson lesson = lessonOf(FTUESectionId::OnFirstPetWumbleActivation);
    lesson.prepare = [](Driver& game) {
        lessonOf(FTUESectionId::OnFirstPetWumbleActivation).prepare(game);
        digUpTo(game, game.service<GateFactory>().NextGate()->IdPos().z);
        crowdTheQuarry(game);
    };
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil(game).finish(lesson.section);
    EXPECT_TRUE(lesson.isLearnt(game));
}

// The first worker has the same ID as the pet. The lesson must not confuse them.
TEST(TutorialSteps, ThePetsLessonGoesOnWhenAWorkerTurnsToAnotherSweet) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnFirstPetWumbleActivation);
    Driver game(lesson.player());
    WorkerInstanceBase& worker = addWorker(game);
    lesson.begin(game);
    Pupil pupil(game);
    pupil.playUpTo(lesson.section, 2);
    ASSERT_EQ(worker.Id(), game.service<PetWumbleFactory>().MainPetWumbleInstance()->Id());
    putToWork(game, worker, game.service<ObstacleFactory>().GetAllAvailableWorkPositions().at(0).ObstaclePos);
    EXPECT_EQ(activeStepOf(game), 2);
    pupil.finish(lesson.section);
    EXPECT_TRUE(lesson.isLearnt(game));
}

TEST(TutorialSteps, AReturnOfThePetEndsTheLessonInWhichItIsToBeDragged) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnFirstPetWumbleActivation);
    Driver game(lesson.player());
    lesson.begin(game);
    Pupil pupil(game);
    pupil.playUpTo(lesson.section, 2);
    savedBoneRace(game).PetExpireDateTime = game.now();
    pupil.finish(lesson.section);
    EXPECT_LE(pupil.longestStep, 15);
}

// Worker boxes fill all free cells, either before the lesson or while the guide is speaking.
TEST(TutorialSteps, ThePetsLessonsWaitForRoomAndHoldNobodyUp) {
    using enum FTUESectionId;
    const auto fillGround = [](Driver& game) {
        while (const auto cell = game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true))
            game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::NormalBox, *cell, -1, true);
    };
    const Lesson& lesson = lessonOf(OnPetWumbleInto);
    for (const bool isFullBefore : {true, false}) {
        Driver game(lesson.player());
        breakObstacles(game, 2);
        if (isFullBefore) fillGround(game);
        beginTutorial(game, {OnPetWumbleInto, OnFirstPetWumbleActivation});
        game.wait(5);
        EXPECT_EQ(tutorialOf(game).ActiveFTUE().has_value(), !isFullBefore);
        if (isFullBefore) continue;
        fillGround(game);
        Pupil pupil(game);
        pupil.finish(OnPetWumbleInto);
        EXPECT_LT(pupil.longestStep, 3);
        game.backToLevel();
        game.wait(2);
        EXPECT_FALSE(tutorialOf(game).HasCompletedFTUE(OnFirstPetWumbleActivation)) << "there is no pet to be led";
        breakObstacles(game, 1);
        game.tap(game.service<LevelCurrencyFactory>().Instances().back()->Pos());
        game.wait(4);
        EXPECT_EQ(tutorialOf(game).ActiveFTUE(), OnFirstPetWumbleActivation);
    }
}

// The bone race is paused, as if the final gate had been dug out: the pet's rival is gone until the next quarry.
TEST(TutorialSteps, TheRivalsLessonWaitsForTheNextQuarry) {
    const Lesson& lesson = lessonOf(FTUESectionId::OnPetWumbleInto);
    Driver game(lesson.player());
    bringPet(game);
    breakObstacles(game, 2);
    savedBoneRace(game).Pause(game.now());
    beginTutorial(game, {lesson.section});
    game.wait(5);
    EXPECT_FALSE(tutorialOf(game).ActiveFTUE());
    savedBoneRace(game).GoOn(game.now());
    game.grant(CurrencyTypes::Gem, 1);
    breakObstacles(game, 2);
    game.wait(5);
    EXPECT_EQ(tutorialOf(game).ActiveFTUE(), lesson.section);
}

// A worker covers the obstacle that he is digging at. A bomb (Dare Diri) that is dropped on him must hit that obstacle.
TEST(TutorialSteps, ADareDiriDroppedOnWhoeverDigsMeansHisSweetAndPushesNobodyAway) {
    const Lesson& lesson = lessonOf(FTUESectionId::DareDirisTutorial);
    for (const float below : {-20, 0, 20, 40}) {  // pixels below the middle of the obstacle
        SCOPED_TRACE(below);
        Driver game(lesson.player());
        lesson.begin(game);
        Pupil(game).playUpTo(lesson.section, 4);
        crowdTheQuarry(game);
        const auto& workers = game.service<WorkerFactory>();
        const auto places = [&] {
            std::vector<GridVector> all;
            for (int i = 0; i < workers.TotalActiveWorkers(); ++i) all.push_back(workers[i].Pos());
            return all;
        };
        const auto before = places();
        const auto& targets = tutorialOf(game).ActiveFTUESection()->ActiveStep()->TargetsHandler.Targets;
        game.swipe(targets[0]->GetScreenTargetPos(), targets[1]->GetScreenTargetPos() - Vec2{0, below}, 6);
        game.wait(2);
        EXPECT_EQ(game.service<DareDirisFactory>().TotalActiveBombs(), 0);
        EXPECT_EQ(places(), before);
    }
}
