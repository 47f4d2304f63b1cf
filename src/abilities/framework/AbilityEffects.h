#pragma once
#include "abilities/api/AbilityResult.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class Crew;
class IncomeGeneratorInstance;
class ObstacleFactory;
class ObstacleInstance;
class WorkerFactory;

// Damage that an ability is about to deal to an obstacle.
struct ObstacleHit {
    ObstacleHit(const ObstacleInstance& obstacle, double damage);

    GridVector IdPos;
    double Damage;
    Vec3 WorldPosition;
    bool Breaks;  // whether the damage was enough to break the obstacle when the hit was created
};

// A result that damages obstacles, with projectiles from its WorldPosition.
class DamageTargetsResult : public PositionalAbilityResult, public IDamageTargetResult {
public:
    std::vector<ObstacleHit> Targets;

    int TargetCount() const override { return int(Targets.size()); }
    Vec3 GetSourcePosition() const override { return WorldPosition; }
    Vec3 GetTargetPosition(int index) const override { return Targets.at(size_t(index)).WorldPosition; }
    Json TargetsData() const;  // returns the cell and damage of each target, for analytics
};

// Helper functions for granting currency, damaging obstacles and calculating the workers' damage.
class AbilityEffects : public LivingObject {
public:
    static void Grant(CurrencyTypes currency, double amount, Vec3 from);
    static void GrantGold(double amount, Vec3 from) { Grant(CurrencyTypes::Gold, amount, from); }
    // Skips and logs hits on obstacles that no longer exist. `who` is the caller's name for the log.
    void ApplyDamage(const std::vector<ObstacleHit>& hits, std::string_view who) const;
    // Returns the position of the building's house, or of the building itself if it has no house.
    static Vec3 HousePositionOf(const IncomeGeneratorInstance& generator);

    // These functions return damage per second, including bonuses. The pet counts as an ordinary worker of its level,
    // even while it is inactive.

    double DpsAtLevel(int workerLevelIndex) const;
    double DpsOfNewWorker() const;
    double DpsOfStrongestWorker() const;  // ignores workers in boxes; 0 if there are no others
    double GetHighestDpsValue() const;    // DPS of the strongest worker, or of a new worker if there is none

private:
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<WorkerFactory> _workerFactory;
    Inject<Crew> _crew;
};
