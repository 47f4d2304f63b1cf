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

// One blow at an obstacle.
struct DamageTarget {
    DamageTarget(const ObstacleInstance& obstacle, double damage);

    GridVector IdPos;
    double Damage;
    Vec3 WorldPosition;
    bool Breaks;  // as things stood when it was aimed
};

// A result whose blows fly from its WorldPosition to their obstacles.
class DamageTargetsResult : public PositionalAbilityResult, public IDamageTargetResult {
public:
    std::vector<DamageTarget> Targets;

    int TargetCount() const override { return int(Targets.size()); }
    Vec3 GetSourcePosition() const override { return WorldPosition; }
    Vec3 GetTargetPosition(int index) const override { return Targets.at(size_t(index)).WorldPosition; }
    Json TargetsData() const;  // the cell and the damage of each, for analytics
};

// What many kinds do to the level, and the measures of their damage.
class AbilityEffects : public Living {
public:
    static void Grant(CurrencyTypes currency, double amount, Vec3 from);
    static void GrantGold(double amount, Vec3 from) { Grant(CurrencyTypes::Gold, amount, from); }
    // An obstacle may well have broken while the blow flew. That damage is lost, and the log says so in the name of
    // `who`.
    void ApplyDamage(const std::vector<DamageTarget>& targets, std::string_view who) const;
    static Vec3 HouseOf(const IncomeGeneratorInstance& generator);  // from where a building throws

    // Damage per second, with all bonuses. The pet counts as a worker of its level.
    double DpsAtLevel(int workerLevelIndex) const;
    double DpsOfNewWorker() const;
    double DpsOfStrongestWorker() const;  // on the grid; 0 without any
    double GetHighestDpsValue() const;    // the same; without any worker, that of a new one

private:
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<WorkerFactory> _workerFactory;
    Inject<Crew> _crew;
};
