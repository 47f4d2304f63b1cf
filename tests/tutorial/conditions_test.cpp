// Tests the tutorial's conditions, chains of conditions (FTUEConditionalExecutable) and targets.
#include <gtest/gtest.h>

#include <algorithm>

#include "core/save/CurrencyMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/time/ITimeService.h"
#include "events/lte/event_player.h"
#include "level/api/ActivationMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/api/RewardWheelMessages.h"
#include "rewards/api/TimeSkipMessages.h"
#include "rewards/inventory/InventoryService.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/lessons.h"
#include "tutorial/pupil.h"
#include "tutorial/targets/LevelChoices.h"
#include "tutorial/targets/WorldTargets.h"

namespace {
struct SwitchesChanged {};
struct SwitchCondition : CheckedOn<SwitchesChanged> {
    bool isOn = false;
    bool HaveConditionsBeenMet() override { return isOn; }
    std::string Failure() override { return "Failed"; }
};

template <class T>
std::unique_ptr<T> madeFrom(const std::string& type, const std::string& fields = "") {
    std::unique_ptr<T> made;
    fromJson(made, format(R"({{"type": "{}" {} {}}})", type, fields.empty() ? "" : ",", fields), {"the test"});
    return made;
}
bool holds(const std::string& condition, const std::string& fields) {
    return madeFrom<FTUECondition>("FTUECondition_" + condition, fields)->HaveConditionsBeenMet();
}
}  // namespace

// In `moves`, "a" arms the chain, "d" disarms it, a digit toggles the condition with that index, and "!" makes the
// conditions check their state.
TEST(TutorialChain, MovesOnAndFallsBack) {
    const struct {
        const char *moves, *met;
        int timesMet;
    } cases[] = {
        {"012a", "+++", 1},   {"a012", "---", 0},   {"a12!", "---", 0},   {"a12!0!", "+++", 1},
        {"012a!!", "+++", 1}, {"012a0!", "---", 1}, {"012a1!", "+--", 1}, {"012a1!1!", "+++", 2},
        {"01a!", "++-", 0},   {"012ad", "---", 1},  {"ad012!", "---", 0}, {"01a0a2!", "---", 0},
    };
    for (const auto& [moves, met, timesMet] : cases) {
        Game game;
        FTUEConditionalExecutable chain;
        for (int i = 0; i < 3; ++i) chain.Conditions.push_back(std::make_unique<SwitchCondition>());
        int count = 0;
        chain.OnMet = {Life::always(), [&count] { ++count; }};
        for (const char move : std::string_view(moves)) {
            if (move == '!')
                publish(SwitchesChanged());
            else if (move == 'a' || move == 'd')
                chain.MarkReadyForQuerying(move == 'a');
            else
                static_cast<SwitchCondition&>(*chain.Conditions[size_t(move - '0')]).isOn ^= true;
        }
        std::string flags;
        for (const auto& condition : chain.Conditions) flags += condition->ConditionsMet() ? '+' : '-';
        EXPECT_EQ(flags, met) << moves;
        EXPECT_EQ(chain.MeetsConditions(), flags == "+++") << moves;
        EXPECT_EQ(count, timesMet) << moves;
    }
}

TEST(TutorialConditions, CompareAsTheirFieldsSay) {
    Driver game({.level = 20});
    breakObstacles(game, 2);
    putOneToWork(game);
    const double left = game.service<ObstacleFactory>()
                            .TryGetAtPosition(*game.service<WorkerFactory>()[0].TargetPos())
                            ->TimeTillDestroy()
                            ->TotalMinutes();
    const auto between = [](double least, double most) {
        return format(
            R"("_checkRemainingTime": true, "_comparisonTests": [{{"Comparator": "GreaterThan", "Minutes": {}}},
                         {{"Comparator": "LessThan", "Minutes": {}}}])",
            least, most);
    };
    const struct {
        std::string condition, fields;
        bool isMet;
    } cases[] = {
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 20)", true},
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 21)", false},
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 20, "_stageCheckType": "GreaterThan")", false},
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 20, "_stageCheckType": "LessThan")", false},
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 20, "_stageCheckType": "LessThanOrEqualTo")", true},
        {"IsMeetingStageRequirements", R"("_stageTriggerValue": 19, "_stageCheckType": "EqualTo")", false},
        {"IsMeetingStageRequirements", R"("_stageOfSystem": "Store")", true},
        {"WhenObstaclesDestroyed", R"("_requiredDestroyCount": 2)", true},
        {"WhenObstaclesDestroyed", R"("_requiredDestroyCount": 3)", false},
        {"WhenObstaclesDestroyed", R"("_validObstacleTargetTypes": 2)", false},
        {"WhenObstaclesDestroyed", R"("_validOccupyingPositions": {"x": 2, "y": 4})", false},
        {"IsWorkerTargetingObstacle", between(left / 2, left * 2), true},
        {"IsWorkerTargetingObstacle", between(1, left / 2), false},
        {"IsWorkerTargetingObstacle", between(1, left / 2) + R"(, "_allTestTrue": false)", true},
        {"IsWorkerTargetingObstacle", R"("_checkRemainingTime": true)", false},
        {"IsWorkerTargetingAGate", "", false},
        {"NoObstaclesAreTargetedByWorkers", "", false},
        {"AllTimerAboveCertainTime", format(R"("_minsForAllToBeAbove": {})", int(left / 2)), true},
        {"AllTimerAboveCertainTime", format(R"("_minsForAllToBeAbove": {})", int(left + 1)), false},
        {"CanClearWorkedOnObstacleWithAtLeastXMinutesRemaining", format(R"("_minMinutesRemaining": {})", left * 2),
         false},
        {"HasCompletedGate", "", false},
        {"CanActivateABuilding", "", false},
        {"HasReachedConsumableLimit", "", false},
    };
    for (const auto& [condition, fields, isMet] : cases)
        EXPECT_EQ(holds(condition, fields), isMet) << condition << fields;
}

TEST(TutorialConditions, InAnEventTheStageIsStillThatOfTheMainGame) {
    Driver game(eventPlayer());
    enterEvent(game);
    EXPECT_TRUE(holds("IsMeetingStageRequirements", R"("_stageTriggerValue": 6, "_stageCheckType": "EqualTo")"));
}

TEST(TutorialConditions, ABuildingThatIsStillShutCannotBeAutomated) {
    Driver game({.level = 4});
    publish(GrantCardsEvent{.AllCardsToGrant = {{"FudgeCard", 50}}});
    IncomeGeneratorInstance& building = *BuildingsByRow(game.service<IncomeGeneratorFactory>())[1];
    digUpTo(game, building.IdPos().z + 1);
    game.lookAt({float(building.IdPos().x), 0, float(building.IdPos().z)});
    ASSERT_EQ(building.GeneratorState(), IncomeGeneratorStates::Available);
    EXPECT_FALSE(holds("CanAutomateAnyBuilding", ""));
    building.Unlock(false);
    EXPECT_TRUE(holds("CanAutomateAnyBuilding", ""));
}

TEST(TutorialConditions, ACoolDownRunsFromTheLastTime) {
    Driver game({.level = 5});
    const auto chest = madeFrom<FTUECondition>("FTUECondition_HasNotClaimedFreeChestInXHours");
    EXPECT_TRUE(chest->HaveConditionsBeenMet());
    publish(GrantChestEvent{{}, 0});
    EXPECT_EQ(chest->ConditionStatus(), "Need to wait X time after the last claimed free chest: 2:0:00:00");
    game.account().MainCampaignData->FTUESoftReminderSaveData->LastClaimedFreeChestTime.value() -= HoursToTicks(48) - 1;
    EXPECT_FALSE(chest->HaveConditionsBeenMet());
    game.frame();
    EXPECT_TRUE(chest->HaveConditionsBeenMet());
}

TEST(TutorialConditions, EachCoolDownBeginsWithWhatItsReminderTeaches) {
    const struct {
        const char* condition;
        void (*deed)();
    } cases[] = {{"HasNotSpunLuckyWheelInXHours", [] { publish(RewardWheelStartedEvent{}); }},
                 {"HasNotUpgradedCardInXHours", [] { publish(UpgradeCardEvent{"FudgeCard"}); }},
                 {"HasNotAutomatedFactoryInXHours", [] { publish(AutomateFactoryFromUIEvent{}); }},
                 {"HasNotLeveledUpBuildingForXHours", [] { publish(IncomeGeneratorUpgradedEvent{}); }},
                 {"HasNotUsedAConsumableInXHours",
                  [] {
                      ServiceUtilities::GetServiceItem<InventoryService>().GrantItems(ElementId(41010), 1);
                      publish(UIShowTimeSkipConsumeSequenceEvent{41010, 1});
                  }},
                 {"HasNotClaimedFreeGemsInXHours", [] {
                      publish(GrantCurrencyEvent{
                          .Type = CurrencyTypes::Gem, .Amount = 1, .AnalyticsClaimSource = "ClaimFreeGemsPopup"});
                  }}};
    Driver game({.level = 7});
    game.grant(CurrencyTypes::Gem, 1);  // gems from other sources do not start a cooldown
    for (const auto& [name, deed] : cases) {
        const auto condition = madeFrom<FTUECondition>(format("FTUECondition_{}", name));
        EXPECT_TRUE(condition->HaveConditionsBeenMet()) << name;
        deed();
        EXPECT_FALSE(condition->HaveConditionsBeenMet()) << name;
    }
}

TEST(TutorialTargets, ChooseAmongWorkersAndDareDiris) {
    Driver game({.level = 5});
    const auto chosen = [](const std::string& target) {
        return madeFrom<FTUEDraggableTarget>("FTUETarget_" + target)->GetMarker();
    };
    EXPECT_FALSE(chosen("HighestLevelWorker"));
    EXPECT_FALSE(madeFrom<FTUETarget>("FTUETarget_ClosestApplicableObstacleToExit")->GetTargetObject());
    for (const int level : {2, 5, 5, 2}) addWorker(game, level);
    auto& workers = game.service<WorkerFactory>();
    workers[2].SetGridPosition({3, 0});
    EXPECT_EQ(chosen("HighestLevelWorker"), &workers[1]);
    EXPECT_EQ(chosen("LowestLevelWorker"), &workers[3]);
    EXPECT_EQ(chosen("WorkerClosestToExit"), &workers[2]);
    addWorker(game, 1);  // the only worker of this level, so there is no partner to merge with
    EXPECT_EQ(chosen("WorkerToMerge"), &workers[3]);
    EXPECT_EQ(chosen("WorkerToMergeWith"), &workers[0]);

    auto& bombs = game.service<DareDirisFactory>();
    for (const int level : {3, 1}) bombs.CreateDareDiriInstance(level, RewardBoxTypes::None, {level + 2, -1}, {});
    EXPECT_EQ(chosen("HighestLevelDareDiri"), &bombs[0]);
    EXPECT_EQ(chosen("LowestLevelDareDiri"), &bombs[1]);
    EXPECT_EQ(chosen("HighestLevelDareDiriOnScreen"), &bombs[1]);
}

TEST(TutorialTargets, APathThatLeadsNowhereSaysOnceWhereItEnds) {
    Driver game;
    const Pupil pupil(game);
    const auto target = madeFrom<FTUETarget>("FTUETarget_UIButton", R"("_targetPath": "HUD/Main/Nothing/Button")");
    EXPECT_FALSE(target->GetTargetObject() || target->GetTargetObject());
    EXPECT_PRED_FORMAT2(testing::IsSubstring,
                        R"(breakdown "HUD/Main". The required object in this section ["Nothing"])", pupil.complaints);
    EXPECT_EQ(std::ranges::count(pupil.complaints, '\n'), 1);
}
