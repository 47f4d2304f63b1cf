// Tutorial conditions about workers and boxes: whether the player can get more, and what the workers are digging at.
#include <algorithm>
#include <climits>

#include "core/save/CurrencyMessages.h"
#include "core/save/PlayerCurrencies.h"
#include "core/util/Comparison.h"
#include "level/api/BoxMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "tutorial/conditions/FTUECondition.h"

namespace {
class FTUECondition_IsAbleToPurchaseAWorker
    : public CheckedOn<CurrencyUpdatedEvent, ReleaseWorkerEvent, LevelCurrencyClaimedEvent, GiveBonusBoxRewardEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        const bool canBuy = _playerCurrencies->CanAfford(CurrencyTypes::Gold, _workers->GetNextWorkerCost()) &&
                            _grid->TryGetAvailableSpawnLocation();
        return canBuy != _inverseCheck;
    }
    std::string Failure() override { return "Failed: Unable to purchase a worker"; }

    bool _inverseCheck = false;
    InjectFromLevel<IGridStateInfoProvider> _grid;
    InjectFromLevel<PlayerCurrencies> _playerCurrencies;
    InjectFromLevel<WorkerFactory> _workers;
};

class FTUECondition_CanSpawnBox : public CheckedOn<SpawnBoxEvent, BoxTappedEvent, WorkerMovedFromUserInputEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        return _grid->TryGetAvailableSpawnLocation({}, _ignoreBoxLimit).has_value();
    }
    std::string Failure() override { return "Failed: Target box cannot be spawned"; }

    bool _ignoreBoxLimit = false;
    InjectFromLevel<IGridStateInfoProvider> _grid;
};

// Compares the time until an obstacle is destroyed with a number of minutes.
struct ComparisonTests {
    Comparison Comparator{};
    float Minutes = 0;
    FIELDS(Comparator, Minutes)
};

class FTUECondition_IsWorkerTargetingObstacle : public CheckedPerTick<> {
protected:
    virtual bool Counts(GridVector target) const {
        const ObstacleInstance* obstacle = _obstacles->TryGetAtPosition(target);
        return obstacle && HasRightTimeLeft(obstacle);
    }
    bool HasRightTimeLeft(const ObstacleInstance* obstacle) const {
        if (!_checkRemainingTime) return true;
        const auto left = obstacle ? obstacle->TimeTillDestroy() : std::nullopt;
        if (!left || _comparisonTests.empty()) return false;
        const auto passes = [&](const ComparisonTests& test) {
            return Compare(*left, test.Comparator, TimeSpan::FromMinutes(test.Minutes));
        };
        return _allTestTrue ? std::ranges::all_of(_comparisonTests, passes)
                            : std::ranges::any_of(_comparisonTests, passes);
    }
    bool HaveConditionsBeenMet() override {
        for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
            if (const auto target = (*_workers)[i].TargetPos(); target && Counts(*target)) return true;
        }
        return false;
    }
    std::string Failure() override { return "Failed: No worker is targeting an obstacle"; }

    bool _checkRemainingTime = false;
    bool _allTestTrue = true;  // if false, one passed test is enough
    std::vector<ComparisonTests> _comparisonTests;
    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUECondition_IsWorkerTargetingAGate : public FTUECondition_IsWorkerTargetingObstacle {
protected:
    bool Counts(GridVector target) const override {
        const GateInstance* gate = _gates->TryGetGateAtPosition(target);
        return gate && HasRightTimeLeft(_obstacles->TryGetAtPosition(gate->IdPos()));
    }
    std::string Failure() override { return "Failed: No worker is targeting a gate"; }

    InjectFromLevel<GateFactory> _gates;
};

// Met when all workers are idle, although obstacles remain at or before the next closed gate. With `_isOneEnough`, one
// idle worker is enough.
class FTUECondition_NoObstaclesAreTargetedByWorkers : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        int idle = 0;
        for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
            const auto target = (*_workers)[i].TargetPos();
            idle += !target || !_obstacles->TryGetAtPosition(*target);
        }
        if (idle == 0 || (!_isOneEnough && idle < _workers->TotalActiveWorkers())) return false;
        const GateInstance* gate = _gates->NextGate();
        const int lastRow = gate ? gate->IdPos().z : INT_MAX;
        return std::ranges::any_of(_obstacles->RemainingObstaclesByList(),
                                   [&](const ObstacleInstance* obstacle) { return obstacle->IdPos().z <= lastRow; });
    }
    std::string Failure() override { return "Failed: At least one worker is targeting an obstacle"; }

    bool _isOneEnough = false;
    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<GateFactory> _gates;
    InjectFromLevel<ObstacleFactory> _obstacles;
};
}  // namespace

CONTENT(FTUECondition_IsAbleToPurchaseAWorker, _inverseCheck)
CONTENT(FTUECondition_CanSpawnBox, _ignoreBoxLimit)
CONTENT(FTUECondition_IsWorkerTargetingObstacle, _checkRemainingTime, _allTestTrue, _comparisonTests)
CONTENT(FTUECondition_IsWorkerTargetingAGate, BASE(FTUECondition_IsWorkerTargetingObstacle))
CONTENT(FTUECondition_NoObstaclesAreTargetedByWorkers, _isOneEnough)
