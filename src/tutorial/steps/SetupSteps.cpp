// Tutorial steps that prepare the level for a lesson.
#include "engine/base/error.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerMergeResolutionHandler.h"
#include "presentation/api/CameraMessages.h"
#include "tutorial/steps/FTUE_DerizurodoruSpawnProfile.h"
#include "tutorial/steps/GrantStep.h"

namespace {
// Spawns a box that contains a worker, a bomb (dare diri) or another reward. If the box type is None, the worker or
// bomb spawns without a box. If there is no free cell, a worker is queued until there is room.
class FTUEStep_SpawnBox : public GrantStep {
protected:
    void Give() override {
        const auto cell = _grid->TryGetAvailableSpawnLocation({}, true);
        const GridVector place = cell.value_or(GridVector());
        if (_boxRewardType == RewardTypes::DareDiri)
            publish(GiveDareDiriEvent{_merges->GetHighestActiveWorkerLevelIndex(), _boxType, place});
        else if (_boxRewardType != RewardTypes::Worker)
            publish(SpawnBoxEvent{.Pos = place, .RewardType = _boxRewardType, .RewardBoxType = _boxType});
        else if (cell)
            _workers->CreateNewWorkerInstance(_workers->GetSpawnLevel(), _boxType, place, -1, false);
        else
            publish(GiveFreeWorkerEvent{.Level = _workers->GetSpawnLevel(), .BoxType = _boxType});
        if (cell) publish(MoveCameraToPosEvent{.Pos = place});
    }
    Task<> Run() override {
        Give();
        co_await seconds(0.25);
    }

    RewardBoxTypes _boxType = RewardBoxTypes::BonusBox;
    RewardTypes _boxRewardType = RewardTypes::Worker;

private:
    InjectFromLevel<IGridStateInfoProvider> _grid;
    InjectFromLevel<WorkerFactory> _workers;
    InjectFromLevel<WorkerMergeResolutionHandler> _merges;
};

class FTUEStep_SpawnDerizurodoru : public FTUEStep {
protected:
    Task<> Run() override {
        const auto spawn = _spawnProfile->TryGetSpawn();
        _endsSection = !spawn;  // without a blossom, skip the steps that explain it
        if (!spawn) {
            throw Error(
                "[{}] Unable to spawn a blossom with the profile '{}'. No valid spawn result could be retrieved. Make "
                "sure to include a FTUECondition_DerizurodoruSpawnValid condition to prevent this",
                ClassName(), _spawnProfile.name());
        }
        if (!_blossoms->TrySpawnBlossom(*spawn))
            throw Error("[{}] Failed to force the spawn of '{}'", ClassName(), spawn->ToString());
        co_return;
    }

    Asset<FTUE_DerizurodoruSpawnProfile> _spawnProfile;

private:
    InjectFromLevel<DerizurodoruService> _blossoms;
};

// Makes gates destructible, or indestructible if `_destructibilityToggle` is false. Workers next to an indestructible
// gate dig at it rather than at other obstacles.
class FTUEStep_ToggleGateDestructibility : public FTUEStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return FTUEStep::GetFriendlyDisplayName() + (_destructibilityToggle ? " - Destructible" : " - Indestructible");
    }
    bool IsPossibleToComplete() const override { return _obstacles->TotalCurrentObstacles() > 0; }
    Task<> Run() override {
        Toggle();
        co_await nextFrame();
    }
    void ForceResolveStep(bool) override {
        if (_destructibilityToggle && _obstacles) Toggle();
    }

    bool _destructibilityToggle = false;

private:
    void Toggle() {
        _obstacles->ForceTargetGateObstacles = !_destructibilityToggle;
        for (ObstacleInstance* obstacle : _obstacles->RemainingObstaclesByList()) {
            if (obstacle->ObstacleLevelData.Kind() == ObstacleKinds::Gate)
                obstacle->CanBeDestroyed = _destructibilityToggle;
        }
    }

    InjectFromLevel<ObstacleFactory> _obstacles;
};

// Starts or resumes the bone race, and waits until the pet has arrived. Does not wait if there is no room for the pet.
class FTUEStep_ForceActivatePetWumble : public FTUEStep {
protected:
    Task<> Run() override {
        if (_pets->IsPetWumbleActive()) co_return;
        _race->StartWithPet();
        co_await WaitFor("the pet", [this] { return _pets->IsPetWumbleActive() || !HasRoom(); });
    }

private:
    bool HasRoom() const { return _grid->TryGetAvailableSpawnLocation({}, true).has_value(); }

    InjectFromLevel<IGridStateInfoProvider> _grid;
    InjectFromLevel<PetWumbleFactory> _pets;
    InjectFromLevel<JubbleBoneRaceService> _race;
};
}  // namespace

CONTENT(FTUEStep_SpawnBox, BASE(FTUEStep), _boxType, _boxRewardType)
CONTENT(FTUEStep_SpawnDerizurodoru, BASE(FTUEStep), _spawnProfile)
CONTENT(FTUEStep_ToggleGateDestructibility, BASE(FTUEStep), _destructibilityToggle)
CONTENT(FTUEStep_ForceActivatePetWumble, BASE(FTUEStep))
