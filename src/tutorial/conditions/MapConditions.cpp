// Tutorial conditions about obstacles, gates, boxes, chests and blossoms in the level.
#include <algorithm>

#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/CurrencyMessages.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "tutorial/api/FTUEMessages.h"
#include "tutorial/conditions/FTUECondition.h"
#include "tutorial/steps/FTUE_DerizurodoruSpawnProfile.h"
#include "tutorial/targets/LevelChoices.h"

namespace {
// Met when enough obstacles have been destroyed in this level, including those destroyed in earlier sessions.
class FTUECondition_WhenObstaclesDestroyed : public CheckedOn<ObstacleDestroyedEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        return std::ranges::count_if(_obstacles->DestroyedIds(), [this](GridVector cell) { return Counts(cell); }) >=
               _requiredDestroyCount;
    }
    std::string Failure() override { return format("Failed: Need to clear {} obstacle(s)", _requiredDestroyCount); }

    int _requiredDestroyCount = 1;
    int _validObstacleTargetTypes = -1;                    // bit mask of ObstacleRewardTypes
    DerizurodoruSettings::Range _validOccupyingPositions;  // the obstacle's size in cells; 0 to 0: any size

private:
    bool Counts(GridVector cell) const {
        const ObstacleInstance* obstacle = _obstacles->TryGetAtPositionIncludingDestroyedObstacles(cell);
        if (!obstacle || !(_validObstacleTargetTypes >> int(obstacle->RewardType) & 1)) return false;
        const auto [least, most] = _validOccupyingPositions;
        const int cells = int(obstacle->OccupyingGridPositions().size());
        return (least == 0 && most == 0) || (cells >= least && cells <= most);
    }

    InjectFromLevel<ObstacleFactory> _obstacles;
};

// Met when the obstacle covering the final gate of the last level has been destroyed.
class FTUECondition_AllQuarriesDone : public CheckedOn<ObstacleDestroyedEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        return !_obstacles->IsFinalGateObstacleAlive() &&
               _configService->NeedDynamicConfig<LevelLayoutSet>().IsLastLevel(_campaignProgress->CurrentMainLevelId());
    }
    std::string Failure() override { return "Failed: There is more to dig"; }

    InjectFromLevel<ObstacleFactory> _obstacles;
    InjectFromLevel<ConfigService> _configService;
    InjectFromLevel<CampaignProgress> _campaignProgress;
};

// Met when workers are digging at one or more obstacles, and each of these will take longer than the given time.
class FTUECondition_AllTimerAboveCertainTime
    : public CheckedOn<WorkersMergedEvent, ObstacleDestroyedEvent, WorkerTargetAssignmentChangedEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        bool isAnyAttacked = false;
        for (const ObstacleInstance* obstacle : _obstacles->RemainingObstaclesByList()) {
            if (!obstacle->IsBeingAttacked()) continue;
            const auto left = obstacle->TimeTillDestroy();
            if (!left || left->TotalMinutes() <= _minsForAllToBeAbove) return false;
            isAnyAttacked = true;
        }
        return isAnyAttacked;
    }
    std::string Failure() override { return "Failed: not all timers are above x amount"; }

    int _minsForAllToBeAbove = 0;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUECondition_CanClearWorkedOnObstacleWithAtLeastXMinutesRemaining : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return FindSlowObstacle(*_obstacles, _minMinutesRemaining); }
    std::string Failure() override {
        return format("Failed: No obstacle with at least {:g} minutes remaining is being worked on",
                      _minMinutesRemaining);
    }

    float _minMinutesRemaining = 5;
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUECondition_HasCompletedGate : public CheckedOn<GateOpenedEvent> {
protected:
    bool HaveConditionsBeenMet() override { return std::ranges::any_of(_gates->Gates(), &GateInstance::Opened); }
    std::string Failure() override { return "Failed: Target gate has not been completed"; }

    InjectFromLevel<GateFactory> _gates;
};

// Met when the obstacle covering the level's final gate has been destroyed.
class FTUECondition_IsFinalGateReadyToActivate : public CheckedOn<CheckFTUEEvent, ObstacleCompleteEvent> {
protected:
    bool HaveConditionsBeenMet() override { return _gates->FinalGate() && _gates->FinalGate()->ReadyToOpen(); }
    std::string Failure() override { return "Failed: Final gate is not ready to open"; }

    InjectFromLevel<GateFactory> _gates;
};

// Met when the level's final gate can be opened.
class FTUECondition_IsAbleToExitLevel : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override {
        const GateInstance* gate = _gates->FinalGate();
        return gate && _controller->CanOpenGate(gate->IdPos());
    }
    std::string Failure() override { return "Failed: Unable to progress to the next level"; }

    InjectFromLevel<GateFactory> _gates;
    InjectFromLevel<GateController> _controller;
};

class FTUECondition_CanOpenAGate : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return FindGateToOpen(*_gates, *_controller); }
    std::string Failure() override { return "Failed: No gate in view can be opened"; }

    InjectFromLevel<GateFactory> _gates;
    InjectFromLevel<GateController> _controller;
};

class FTUECondition_CanOpenABox : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return FindBoxInView(*_boxes); }
    std::string Failure() override { return "Failed: There is no box in view"; }

    InjectFromLevel<BoxFactory> _boxes;
};

class FTUECondition_CanOpenAChest : public CheckedPerTick<> {
protected:
    bool HaveConditionsBeenMet() override { return FindChestInView(*_chests, *_treatBoxes); }
    std::string Failure() override { return "Failed: There is no chest in view"; }

    InjectFromLevel<LevelChestFactory> _chests;
    InjectFromLevel<LevelTreatBoxFactory> _treatBoxes;
};

// Met when there is a magic chest in the level, or when the player already has a collectible Wumble. Never met while
// the shop's magic chests are disabled, because the lesson also needs one of those.
class FTUECondition_HasFoundMagicChest
    : public CheckedOn<ObstacleRewardGivenEvent, LevelStartedEvent, MetaWumblesUpdatedEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        if (_unlocks->CheckIsForceLocked(SystemUnlockingTypes::MagicStoreChest)) return false;
        return FindMagicChest(*_chests) ||
               std::ranges::any_of(_wumbles->GetAllWumbleInstances(), &MetaWumbleInstance::HasWumble);
    }
    std::string Failure() override { return "Failed: No magic chest has been found"; }

    InjectFromLevel<LevelChestFactory> _chests;
    InjectFromLevel<MetaWumbleService> _wumbles;
    InjectFromLevel<SystemUnlockingService> _unlocks;
};

class FTUECondition_DerizurodoruSpawnValid : public CheckedOn<ObstacleDestroyedEvent> {
protected:
    bool HaveConditionsBeenMet() override { return _blossoms->IsEnabled() && _spawnProfile->TryGetSpawn(); }
    std::string Failure() override {
        return format("Failed: Invalid spawn location defined in '{}'", _spawnProfile.name());
    }

    Asset<FTUE_DerizurodoruSpawnProfile> _spawnProfile;
    InjectFromLevel<DerizurodoruService> _blossoms;
};

// Met when a magic obstacle is accessible, or when the player has already removed one.
class FTUECondition_MagicObstacleAccessible
    : public CheckedOn<ObstacleDestroyedEvent, CurrencyUpdatedEvent, LevelStartedEvent> {
protected:
    bool HaveConditionsBeenMet() override {
        return _magicObstacles->AnyObstacleAccessible() ||
               std::ranges::any_of(_magicObstacles->MetaObstacles(), &MetaObstacleInstance::IsRemoved);
    }
    std::string Failure() override { return "Failed: Target currency does not exist on map"; }

    InjectFromLevel<MetaObstacleFactory> _magicObstacles;
};
}  // namespace

CONTENT(FTUECondition_AllQuarriesDone)
CONTENT(FTUECondition_WhenObstaclesDestroyed, _requiredDestroyCount, _validObstacleTargetTypes,
        _validOccupyingPositions)
CONTENT(FTUECondition_AllTimerAboveCertainTime, _minsForAllToBeAbove)
CONTENT(FTUECondition_CanClearWorkedOnObstacleWithAtLeastXMinutesRemaining, _minMinutesRemaining)
CONTENT(FTUECondition_HasCompletedGate)
CONTENT(FTUECondition_CanOpenAGate)
CONTENT(FTUECondition_CanOpenABox)
CONTENT(FTUECondition_CanOpenAChest)
CONTENT(FTUECondition_IsAbleToExitLevel)
CONTENT(FTUECondition_IsFinalGateReadyToActivate)
CONTENT(FTUECondition_HasFoundMagicChest)
CONTENT(FTUECondition_DerizurodoruSpawnValid, _spawnProfile)
CONTENT(FTUECondition_MagicObstacleAccessible)
