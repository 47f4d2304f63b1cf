#include "core/save/data/LevelState.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/WorkforceData.h"
#include "debug/pages/PrintoutWords.h"
#include "debug/pages/level/BaseLevelDebugOptions.h"
#include "level/api/BoxMessages.h"
#include "level/api/DareDiriMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/WorkerMessages.h"
#include "level/boxes/BoxFactory.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/darediris/GlobalDareDiriSettings.h"
#include "level/launcher/SpawnerController.h"
#include "level/launcher/SpawnerSettings.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/pet/PetWumbleInstance.h"
#include "level/workers/WorkerFactory.h"

// Debug page that spawns and removes workers, and changes their damage.
class WumbleDebugs : public BaseLevelDebugOptions {
public:
    WumbleDebugs();

private:
    void SpawnWumble();
    void SetPurchaseLevel(int levelIndex);
    void DestroyAllWumbles();
    void ForceMaxDamage(bool forces);
    void PetMultiplier(std::string name, double& kept, double WorkerInstanceBase::* multiplier);
    void PrintSpawnerSettings() const;
    void PrintDPS() const;
    int64_t& LastFreeWorkerTicks() const { return Level().SpawnerData->FreeTimedSpawnerData.LastTimeSpawnedTicks; }

    int _wumbleLevel = 1;
    bool _ignoreWumbleSpawnLimit = false;
    double _petBaseMultiplier = 1, _petSplashMultiplier = 1;
    Inject<WorkerFactory> _workers;
    Inject<PetWumbleFactory> _pet;
    Inject<SpawnerController> _spawner;
    Inject<BoxFactory> _boxes;
    Inject<ObstacleFactory> _obstacles;
};
DEBUG_PAGE(WumbleDebugs, Level)

WumbleDebugs::WumbleDebugs() {
    category("Wumble Options");
    field("WumbleLevel", _wumbleLevel).range(0);
    button("SpawnWumble", &WumbleDebugs::SpawnWumble);
    field("IgnoreWumbleSpawnLimit", _ignoreWumbleSpawnLimit);
    button("SetWumblePurchaseLevel", [this] { SetPurchaseLevel(_wumbleLevel); });
    button("ResetWumblePurchaseLevel", [this] { SetPurchaseLevel(0); });
    button("ResetFreeWorkerCooldown", [this] { LastFreeWorkerTicks() = _timeService->NowTicks(); });
    button("SpawnFreeWorker", [this] {
        LastFreeWorkerTicks() -=
            int64_t(Settings<SpawnerSettings>().FreeTimerReward.TimedSecondsPerCycle * float(TicksPerSecond));
    });
    button("OpenAllBoxedWumbles", [this] {
        for (const BoxInstance& box : std::vector(_boxes->Boxes())) publish(BoxTappedEvent{box.Id()});
    });
    button("DestroyAllWumbles", &WumbleDebugs::DestroyAllWumbles);
    field("ForceWumbleMaxDamage", [this] { return _workers->ForceWorkerMaxDamage; }, &WumbleDebugs::ForceMaxDamage);
    field(
        "DisableObstacleMinTimer", [this] { return _obstacles->DisableMinTimersForObstacles; },
        [](bool disables) { publish(DebugObstacleValueChangedEvent{.DisableMinTimersForObstacles = disables}); });
    field(
        "ForceObstacleMinTimer", [this] { return _obstacles->ForceMinTimersForObstacles; },
        [](bool forces) { publish(DebugObstacleValueChangedEvent{.ForceMinTimersForObstacles = forces}); });
    button("PrintSpawnerSettingsToConsole", &WumbleDebugs::PrintSpawnerSettings);
    button("PrintWumbleDPSToConsole", &WumbleDebugs::PrintDPS);
    PetMultiplier("PetWumbleBaseDPSMultiplier", _petBaseMultiplier, &WorkerInstanceBase::DebugDirectDPSMultiplier);
    PetMultiplier("PetWumbleSplashDPSMultiplier", _petSplashMultiplier, &WorkerInstanceBase::DebugSplashDPSMultiplier);
}

void WumbleDebugs::SpawnWumble() {
    const std::optional<GridVector> cell = _spawner->CanSpawnBox(_ignoreWumbleSpawnLimit);
    if (!cell && !_ignoreWumbleSpawnLimit) return;
    _workers->CreateNewWorkerInstance(_wumbleLevel - 1, RewardBoxTypes::TimerBox, cell.value_or(GridVector()), -1,
                                      true);
}

void WumbleDebugs::SetPurchaseLevel(int levelIndex) {
    Level().WorkforceData->SpawnerLevelIndex = std::min(levelIndex, WorkerInstanceBase::HighestNewLevel);
    Level().WorkforceData->TotalWorkersSpawned = 0;
    publish(WorkerCountChangedEvent());
}

void WumbleDebugs::DestroyAllWumbles() {
    _boxes->RemoveBoxesOf(RewardTypes::Worker);
    _workers->RemoveEntireWorkforce();
    Level().WorkforceData->WorkerDataList.clear();  // also removes the workers that were still in boxes
    _obstacles->RefreshAllObstacleDamage();
    publish(WorkerCountChangedEvent());
}

void WumbleDebugs::ForceMaxDamage(bool forces) {
    publish(DebugWorkerValueChangedEvent{.ForceMaxDamage = forces});
    for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) {
        const std::optional<GridVector> target = (*_workers)[i].TargetPos();
        publish(WorkerTargetAssignmentChangedEvent{.newObstaclePos = target, .oldObstaclePos = target});
    }
}

void WumbleDebugs::PetMultiplier(std::string name, double& kept, double WorkerInstanceBase::* multiplier) {
    field(
        std::move(name), [&kept] { return kept; },
        [this, &kept, multiplier](double to) {
            kept = to;
            if (PetWumbleInstance* pet = _pet->MainPetWumbleInstance()) pet->*multiplier = to;
        })
        .range(0, 1e100);
}

void WumbleDebugs::PrintSpawnerSettings() const {
    const SpawnerSettings& settings = Settings<SpawnerSettings>();
    PrintoutBuilder()
        .line("Spawner Settings:")
        .line("Free Worker Cooldown: {} minutes", settings.FreeTimerReward.TimedSecondsPerCycle / 60)
        .line("Bonus Box Spawn Cooldown: {} Seconds", settings.BonusTimerRewards.SpawnTimer)
        .line("Bonus Box Rewards Cooldown: {} Hours", settings.BonusTimerRewards.LimitedSpawnCooldown / 60 / 60)
        .print();
}

void WumbleDebugs::PrintDPS() const {
    for (const int first : {1, 51}) {
        PrintoutBuilder out;
        out.line("Wumble DPS values Lvl {} - {}:", first, first + 49);
        for (int level = first; level < first + 50; ++level)
            out.line("Wumble Lvl {} damage value is {}", level, _workers->GetWorkerDirectDPSAtLevel(level - 1));
        out.print();
    }
}

// Debug page that spawns and removes bombs (Dare Diris).
class DareDiriDebugs : public BaseLevelDebugOptions {
public:
    DareDiriDebugs() {
        category("Dare Diri Options");
        field("Level", _level);
        button("SpawnDareDiri", [this] { Spawn(DareDiriVariationTypes::Default); });
        button("SpawnBattlePassDareDiri", [this] { Spawn(DareDiriVariationTypes::BattlePass); });
        button("ClearAllDareDiris", [this] {
            _boxes->RemoveBoxesOf(RewardTypes::DareDiri);
            _bombs->RemoveAllDareDiris();
            Level().DareDirisMapData->DareDiriDataList.clear();
            publish(DareDiriCountChangedEvent());
        });
        field("IgnoreWumbleSpawnLimit", _ignoreWumbleSpawnLimit);
        value("DareDiriSpawnLimit", [this] { return _bombs->Settings().SpawnCapForTimeLimit; });
    }

private:
    void Spawn(DareDiriVariationTypes variation) {
        const std::optional<GridVector> cell = _spawner->CanSpawnBox(_ignoreWumbleSpawnLimit);
        if (!cell) return;
        if (_level < 1) return _bombs->SpawnNewDareDiri(*cell, variation);
        _bombs->CreateDareDiriInstance(_level - 1, RewardBoxTypes::NormalBox, *cell, variation);
    }

    int _level = 1;
    bool _ignoreWumbleSpawnLimit = false;
    Inject<SpawnerController> _spawner;
    Inject<DareDirisFactory> _bombs;
    Inject<BoxFactory> _boxes;
};
DEBUG_PAGE(DareDiriDebugs, Level)
