#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// The prices and the damage of the ordinary workers or of the pet. Levels count from 0.
class IWorkerSettings {
public:
    virtual int GetSpawnsPerSpawnerLevel() const = 0;
    virtual double GetCostForWorkerNum(int currentWorkerCount) const = 0;
    virtual double GetWorkerDpsForLevel(int level) const = 0;
    virtual double GetWorkerDpsPerLevelAtMax() const = 0;

protected:
    ~IWorkerSettings() = default;
};

// The workers of one campaign.
struct WorkerSettings : AssetObject, IDynamicConfig, IWorkerSettings {
    double StartingCost = 8;               // the price of the first worker that is bought in a level
    double SubsequentCostCoefficient = 4;  // each further worker costs this many times the last price
    int SpawnsPerSpawnerLevel = 8;         // after this many purchases, new workers have the next level
    int LevelsUntilLeftBehind = 3;         // a lone worker more than this many levels below new ones gets a partner
    ValuesPerLevel workerDpsDefinitions;   // damage per second by level; higher levels have the last value

    int GetSpawnsPerSpawnerLevel() const override { return SpawnsPerSpawnerLevel; }
    double GetCostForWorkerNum(int currentWorkerCount) const override;
    double GetWorkerDpsForLevel(int level) const override { return workerDpsDefinitions.GetValues(level); }
    double GetWorkerDpsPerLevelAtMax() const override { return GetWorkerDpsForLevel(workerDpsDefinitions.MaxLevel()); }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

// How all workers look and move.
struct GlobalWorkerSettings : MovableMarkerSettingsBase {
    float WorkerSleepAnimationIdleInterval = 60;  // seconds without work until a worker falls asleep
};

// Returns the damage per second with the share that critical hits add on average.
constexpr double CalculateDPSWithCriticalDamage(double baseDps, double criticalChance, double criticalMultiplier) {
    return baseDps + (baseDps * criticalMultiplier - baseDps) * criticalChance;
}
