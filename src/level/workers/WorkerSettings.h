#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// Prices and damage of the ordinary workers or the pet. Levels start at 0.
class IWorkerSettings {
public:
    virtual int GetSpawnsPerSpawnerLevel() const = 0;
    virtual double GetCostForWorkerNum(int currentWorkerCount) const = 0;
    virtual double GetWorkerDpsForLevel(int level) const = 0;
    virtual double GetWorkerDpsPerLevelAtMax() const = 0;

protected:
    ~IWorkerSettings() = default;
};

// The worker settings of one campaign.
struct WorkerSettings : AssetObject, IDynamicConfig, IWorkerSettings {
    double StartingCost = 8;               // price of the first worker bought in a level
    double SubsequentCostCoefficient = 4;  // price multiplier for each further worker
    int SpawnsPerSpawnerLevel = 8;         // number of purchases after which new workers start one level higher
    // Rewards with UseCatchupRule may grant a worker of the lowest level if only one worker has that level, so that the
    // two can merge. They always do if that worker is more than this many levels below newly bought ones.
    int LevelsUntilLeftBehind = 3;
    // damage per second for each level; the last value also applies to higher levels
    ValuesPerLevel workerDpsDefinitions;

    int GetSpawnsPerSpawnerLevel() const override { return SpawnsPerSpawnerLevel; }
    double GetCostForWorkerNum(int currentWorkerCount) const override;
    double GetWorkerDpsForLevel(int level) const override { return workerDpsDefinitions.GetValues(level); }
    double GetWorkerDpsPerLevelAtMax() const override { return GetWorkerDpsForLevel(workerDpsDefinitions.MaxLevel()); }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// Settings shared by the ordinary workers of all campaigns.
struct GlobalWorkerSettings : MovableMarkerSettingsBase {
    float WorkerSleepAnimationIdleInterval = 60;  // idle time in seconds before a worker falls asleep
};

// Returns the average damage per second, including critical hits.
constexpr double CalculateDPSWithCriticalDamage(double baseDps, double criticalChance, double criticalMultiplier) {
    return baseDps + (baseDps * criticalMultiplier - baseDps) * criticalChance;
}
