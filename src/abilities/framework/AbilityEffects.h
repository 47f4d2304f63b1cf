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

// One hit on an obstacle.
struct ObstacleHit {
    ObstacleHit(const ObstacleInstance& obstacle, double damage);

    GridVector IdPos;
    double Damage;
    Vec3 WorldPosition;
    bool Breaks;  // the damage was enough to break the obstacle when the hit was aimed
};

// A result whose hits fly from its WorldPosition to their obstacles.
class DamageTargetsResult : public PositionalAbilityResult, public IDamageTargetResult {
public:
    std::vector<ObstacleHit> Targets;

    int TargetCount() const override { return int(Targets.size()); }
    Vec3 GetSourcePosition() const override { return WorldPosition; }
    Vec3 GetTargetPosition(int index) const override { return Targets.at(size_t(index)).WorldPosition; }
    Json TargetsData() const;  // the cell and the damage of each target, for analytics
};

// Grants currency, deals damage and measures the damage of the workers, for many kinds of ability.
class AbilityEffects : public LivingObject {
public:
    static void Grant(CurrencyTypes currency, double amount, Vec3 from);
    static void GrantGold(double amount, Vec3 from) { Grant(CurrencyTypes::Gold, amount, from); }
    // Deals the hits. If an obstacle has broken since the hit was aimed, logs that in the name of `who`.
    void ApplyDamage(const std::vector<ObstacleHit>& hits, std::string_view who) const;
    // Returns the place of the building's house, or of the building if it has none.
    static Vec3 HousePositionOf(const IncomeGeneratorInstance& generator);

    // These functions return damage per second, with all bonuses. The pet counts as a worker of its level.
    double DpsAtLevel(int workerLevelIndex) const;
    double DpsOfNewWorker() const;
    double DpsOfStrongestWorker() const;  // of the workers on the grid; 0 if there are none
    double GetHighestDpsValue() const;    // the strongest worker's or, if there is no worker, a new one's

private:
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<WorkerFactory> _workerFactory;
    Inject<Crew> _crew;
};
