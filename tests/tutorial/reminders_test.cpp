#include <gtest/gtest.h>

#include <algorithm>

#include "core/save/data/AccountData.h"
#include "core/time/TimeService.h"
#include "core/util/EnumValues.h"
#include "debug/tester.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "events/lte/event_player.h"
#include "events/race_player.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/ActivationMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "support/allocations.h"
#include "tutorial/FTUEService.h"
#include "tutorial/FTUESoftReminder.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/lessons.h"
#include "tutorial/overlay/FTUETooltip.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/api/UiPanelIds.h"
#include "ui/pointers/FTUEHand.h"

namespace {
using Reminder = FTUESoftReminderId;

// Enables the tutorial with only these reminders and sections.
void remindOnlyOf(Driver& game, const std::vector<Reminder>& wanted, const std::vector<FTUESectionId>& sections = {}) {
    beginTutorial(game, sections);
    game.wait(0.3);
    for (FTUESoftReminder* reminder : Asset<FTUESoftReminderSettings>("settings/tutorial/Reminders")->AllReminders())
        reminder->MarkReadyForQuerying(std::ranges::count(wanted, reminder->ReminderId));
}
void remindOnlyOf(Driver& game, Reminder wanted, const std::vector<FTUESectionId>& sections = {}) {
    remindOnlyOf(game, std::vector{wanted}, sections);
}
void waitForReminder(Driver& game, Reminder id) {
    game.frameSeconds = 0.5;
    game.waitUntil(enumName(id), [&] { return tutorialOf(game).ActiveFTUESoftReminder() == id; }, 100);
    game.frameSeconds = 0.05;
    game.wait(0.5);
}
void findGold(Driver& game) { game.grant(CurrencyTypes::Gold, 1e9); }
void findFudgeCards(Driver& game) {
    publish(GrantCardsEvent{.AllCardsToGrant = {{"FudgeCard", 50}}});
    game.grant(CurrencyTypes::Elixir, 1000);
}

void addBox(Driver& game) {
    const GridVector cell = *game.service<IGridStateInfoProvider>().TryGetAvailableSpawnLocation({}, true);
    game.service<WorkerFactory>().CreateNewWorkerInstance(0, RewardBoxTypes::NormalBox, cell, -1, true);
    game.wait(1);
}
void openWhatTheGateNeeds(Driver& game) {
    const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
    digUpTo(game, gate.z + 1);
    for (IncomeGeneratorInstance* building : BuildingsByRow(game.service<IncomeGeneratorFactory>())) {
        if (building->GeneratorState() == IncomeGeneratorStates::Available) building->Unlock(false);
    }
    game.wait(1);
    game.lookAt({float(gate.x), 0, float(gate.z)});
}

struct Occasion {
    Reminder reminder;
    int level;
    void (*prepare)(Driver& game) = nullptr;
    void (*provoke)(Driver& game) = nullptr;
};
void PrintTo(const Occasion& occasion, std::ostream* out) { *out << enumName(occasion.reminder); }

const Occasion occasions[] = {
    {Reminder::PurchaseWorker, 1},
    {Reminder::UpgradeBuilding, 2, findGold},
    {Reminder::WorkOnObstacle, 3,
     [](Driver& game) {
         putOneToWork(game);
         addWorker(game);
     }},
    {Reminder::OpenGate, 2, openWhatTheGateNeeds},
    {Reminder::OpenBox, 2, addBox},
    {Reminder::OpenChest, 2,
     [](Driver& game) {
         publish(SpawnLevelChestEvent{ChestTypes::Wooden, {4, 1}, 1});
         game.wait(1);
     }},
    {Reminder::UpgradeCards, 4, findFudgeCards},
    {Reminder::AutomateFactory, 4,
     [](Driver& game) {
         findFudgeCards(game);
         passGates(game, BuildingsByRow(game.service<IncomeGeneratorFactory>())[1]->IdPos().z + 1);
     }},
    {Reminder::LevelUpFactory, 4, findGold},
    {Reminder::FreeChest, 4},
    {Reminder::FreeGems, 4},
    {Reminder::LuckyWheel, 7},
    {Reminder::VudOduda, 4, nullptr, bringPet},
    {Reminder::Consumables, 5,
     [](Driver& game) { game.service<InventoryService>().GrantItems(ElementId(41010), 100); }},
    {Reminder::ClearObstacleNow, 20, putOneToWork},
    {Reminder::LTEGateTimeSkip, 6,
     [](Driver& game) {
         enterEvent(game);
         const GridVector gate = game.service<GateFactory>().NextGate()->IdPos();
         digUpTo(game, gate.z);
         putToWork(game, addWorker(game), gate + GridVector{2, 0});
     }},
};
}  // namespace

class TutorialReminder : public testing::TestWithParam<Occasion> {};

TEST_P(TutorialReminder, PointsAtItsThingAndGoesWithATouch) {
    const auto& [reminder, level, prepare, provoke] = GetParam();
    Driver game({.level = level});
    const Pupil pupil(game);
    if (prepare) prepare(game);
    remindOnlyOf(game, reminder);
    game.frameSeconds = 0.5;
    if (provoke) provoke(game);
    waitForReminder(game, reminder);
    game.picture("reminder_" + enumName(reminder));
    if (overlayOf(game).TooltipFTUE().IsSeen()) {
        const Rectangle& bubble = *game.find(TollmarkPanelIds::FTUE_DARKENATOR, "Bubble").rectangle();
        for (const int corner : {0, 2})
            EXPECT_TRUE(Screen::current().area().contains(bubble.toScreen(bubble.rect().corner(corner))));
    } else {
        EXPECT_TRUE(overlayOf(game).HandFTUE().PointsAt());
    }
    EXPECT_EQ(pupil.complaints, "");
    EXPECT_EQ(game.whatIsHeld(), "");
    game.tapScreen({5, 5});
    game.wait(0.5);
    EXPECT_FALSE(game.shows(TollmarkPanelIds::FTUE_DARKENATOR));
}
INSTANTIATE_TEST_SUITE_P(, TutorialReminder, testing::ValuesIn(occasions), testing::PrintToStringParamName());

TEST(TutorialReminders, PointAtATreatBoxThatWasOverlooked) {
    Driver game({.level = 3});
    publish(SpawnLevelTreatBoxEvent{ObstacleRewardTypes::TreatBoxA, {4, 1}});
    game.wait(1);
    remindOnlyOf(game, Reminder::OpenChest);
    waitForReminder(game, Reminder::OpenChest);
    game.picture("treat_box");
    EXPECT_TRUE(overlayOf(game).HandFTUE().PointsAt());
}

TEST(TutorialReminders, BlockNeitherAButtonNorTheBackKey) {
    Driver game;
    remindOnlyOf(game, Reminder::PurchaseWorker);
    waitForReminder(game, Reminder::PurchaseWorker);
    EXPECT_TRUE(game.canTap(TollmarkPanelIds::HUD, "Hire/Button") && game.canTap(TollmarkPanelIds::HUD, "Settings"));
    game.back();
    EXPECT_TRUE(game.shows(TollmarkPanelIds::POPUP_EXIT));
}

TEST(TutorialReminders, ComeAfterEightSecondsWithoutAnyTouch) {
    Driver game;
    remindOnlyOf(game, Reminder::PurchaseWorker);
    for (int i = 0; i < 10; ++i) {
        game.wait(7.3 + 0.05 * i);
        EXPECT_FALSE(tutorialOf(game).FTUEActive());
        game.tapScreen({5, 5});
    }
    game.wait(9);
    EXPECT_TRUE(tutorialOf(game).FTUEActive());
}

TEST(TutorialReminders, YieldToASectionAndKeepTheirCoolDownOverARestart) {
    Driver game({.level = 4});
    remindOnlyOf(game, Reminder::FreeGems, {FTUESectionId::IncomeBoostTutorial});
    waitForReminder(game, Reminder::FreeGems);
    breakObstacles(game, 2);
    game.waitUntil("the section", [&] { return tutorialOf(game).ActiveFTUE().has_value(); }, 2);
    game.wait(0.5);
    EXPECT_FALSE(overlayOf(game).TooltipFTUE().IsSeen() || *FTUEService::ShowingFTUESoftReminder);

    game.restart(TimeSpan::FromHours(23));
    remindOnlyOf(game, Reminder::FreeGems);
    EXPECT_THROW(waitForReminder(game, Reminder::FreeGems), std::exception);
    game.restart(TimeSpan::FromHours(1));
    remindOnlyOf(game, Reminder::FreeGems);
    waitForReminder(game, Reminder::FreeGems);
}

TEST(TutorialReminders, ABubbleThatIsTouchedAtOnceComesAgain) {
    Driver game({.level = 4});
    remindOnlyOf(game, Reminder::FreeGems);
    const auto isSeen = [&] { return overlayOf(game).TooltipFTUE().IsSeen(); };
    for (const double secondsToRead : {0.3, 1.5}) {
        game.waitUntil("the bubble", isSeen, 100);
        game.wait(secondsToRead);
        game.tapScreen({5, 480});
        game.wait(0.2);
        EXPECT_FALSE(isSeen());
    }
    game.wait(60);
    EXPECT_FALSE(isSeen()) << "it has been read";
}

TEST(TutorialReminders, TheMostUsefulDeedComesFirst) {
    using enum Reminder;
    Driver game({.level = 2});
    addWorker(game);
    addBox(game);
    findGold(game);
    openWhatTheGateNeeds(game);
    beginTutorial(game, {});
    waitForReminder(game, OpenGate);
    publish(ActivationFromUiEvent{game.service<GateFactory>().NextGate()->IdPos(), ActivationObjectTypes::Checkpoint});
    game.wait(3);
    game.backToLevel();
    waitForReminder(game, OpenBox);
    game.service<BoxFactory>().RemoveBoxesOf(RewardTypes::Worker);
    game.tapScreen({5, 480});
    waitForReminder(game, WorkOnObstacle);
}

TEST(TutorialReminders, LeadBackWhoeverHasScrolledAwayFromIdleWorkersOrStaysWithTheCards) {
    Driver game({.level = 2});
    addWorker(game);
    remindOnlyOf(game, {Reminder::WorkOnObstacle, Reminder::BackToQuarry});
    const auto pointsHome = [&] {
        const Rectangle& quarry = *game.find(TollmarkPanelIds::HUD, "Tabs/Quarry").rectangle();
        return quarry.rect().contains(quarry.toLocal(overlayOf(game).HandFTUE().PointsAt().value()));
    };
    game.tap(TollmarkPanelIds::HUD, "Tabs/Cards");
    waitForReminder(game, Reminder::BackToQuarry);
    game.picture("with_the_cards");
    EXPECT_TRUE(pointsHome());
    game.tap(TollmarkPanelIds::HUD, "Tabs/Quarry");
    game.lookAt({3, 0, 25});
    waitForReminder(game, Reminder::WorkOnObstacle);
    game.picture("far_away");
    EXPECT_TRUE(pointsHome());
    game.tap(TollmarkPanelIds::HUD, "Tabs/Quarry");
    game.wait(2);
    waitForReminder(game, Reminder::WorkOnObstacle);
    EXPECT_FALSE(pointsHome());
}

TEST(TutorialReminders, TellThatATapSendsAnIdleWorkerToWork) {
    Driver game({.level = 2});
    addWorker(game);
    remindOnlyOf(game, Reminder::WorkOnObstacle);
    waitForReminder(game, Reminder::WorkOnObstacle);
    const Vec2 place = overlayOf(game).HandFTUE().PointsAt().value();
    for (int i = 0; i < 30; ++i) {
        game.wait(0.1);
        EXPECT_LT(length(overlayOf(game).HandFTUE().PointsAt().value() - place), 5) << "it drags nobody";
    }
    const auto& work = game.record<StartWorkOnObstacleEvent>();
    game.tapScreen(place);
    game.wait(0.5);
    EXPECT_EQ(work.size(), 1u);
}

TEST(TutorialReminders, LeaveTwentySecondsBetweenThem) {
    Driver game({.level = 4});
    remindOnlyOf(game, {Reminder::FreeChest, Reminder::FreeGems});
    waitForReminder(game, Reminder::FreeChest);
    game.wait(1);  // long enough for the bubble to count as read
    game.tapScreen({5, 480});
    game.wait(19);
    EXPECT_FALSE(tutorialOf(game).FTUEActive());
    waitForReminder(game, Reminder::FreeGems);
}

TEST(TutorialReminders, NoBubbleFollowsAnotherWithinTenSeconds) {
    Driver game({.level = 4});
    FTUETooltip& bubble = overlayOf(game).TooltipFTUE();
    const auto isSeenAfter = [&](double seconds) {
        game.wait(seconds);
        bubble.ShowOnTarget(Vec2{300, 400}, Reminder::FreeGems, {}, TooltipPosition::Above, LocID("Hint_Gems"));
        return bubble.IsSeen();
    };
    EXPECT_TRUE(isSeenAfter(0));
    EXPECT_FALSE(isSeenAfter(9));
    EXPECT_TRUE(isSeenAfter(2));
    game.wait(2);
    bubble.Hide();
    game.service<TimeService>().SkipClockOnly(-2 * 86400.0);
    EXPECT_TRUE(isSeenAfter(10)) << "a clock that was set back silences none";
}

TEST(TutorialReminders, ATickOfAllChainsTakesNoMemory) {
    Driver game({.level = 12});
    putOneToWork(game);
    beginTutorial(game, enumValues<FTUESectionId>());
    game.frame();
    FTUEService::FTUEEnabled = false;  // conditions are still checked, but no section or reminder starts
    game.wait(1);
    const long before = allocations();
    tutorialOf(game).OnUpdate();
    EXPECT_EQ(allocations(), before);
}

TEST(TutorialReminders, TestersSeeWhatKeepsOneAwayAndEndItsCoolDown) {
    const char* const page = "FTUE - Soft Reminders";
    Tester game({.level = 4});
    EXPECT_EQ(game.read(page, "Spin Lucky Wheel"), "Failed: Lucky Wheel is not unlocked");
    findFudgeCards(game);
    publish(UpgradeCardEvent{"FudgeCard"});
    EXPECT_TRUE(game.read(page, "Upgrade Card").starts_with("Need to wait X time after the last card upgrade: "));
    game.press(page, "Reset Soft Reminder");
    EXPECT_TRUE(game.read(page, "Upgrade Card").starts_with("Failed: Has not been 60 second(s) since game start."));
}
