#pragma once
#include <functional>

#include "core/types/GridVector.h"
#include "engine/base/scope.h"
#include "engine/data/fields.h"

class CheckPointStatService;
class DareDiriInstance;
class DareDirisFactory;
class GateFactory;
class GateInstance;
class ICardInfo;
class ITimeService;
class IVizeDozidService;
class IncomeGeneratorFactory;
class IncomeGeneratorInstance;
class ObstacleFactory;
class ObstacleInstance;
class PetWumbleFactory;
class TreatBoxService;
class WorkerFactory;
class WorkerInstanceBase;

ENUM(GroupLabel, Invalid = -1, Generators, Workers, Bombs, Obstacles, Gates)

// The two wordings in which a thing of the level can be described: each belongs to one of the testers' pages.
enum class Wording { Inspection, Search };

// A thing of the level as it is just now. Only its Identity may be kept beyond the frame.
struct DebugObject {
    struct Identity {
        const void* Address = nullptr;
        Life Lifetime = Life::always();  // another object may later get the same address
        bool Is(const DebugObject& object) const { return Address == object.Target.Address && Lifetime.going(); }
    };
    std::string Label;
    const char* TypeName = "";
    Identity Target;
    GridVector GridPosition;
    Vec3 WorldPosition;
    std::vector<GridVector> Cells;  // all cells that the thing covers
    bool IsListedInSearch = true;
    bool RequiresDynamicUpdate = true;  // whether the thing's text changes by itself
    std::function<std::string(Wording)> Information{};
};

// Lists the things of the level, and explains their numbers.
class LevelObjects {
public:
    std::vector<DebugObject> Gather(GroupLabel group) const;  // returns the things row by row, from the left

private:
    // These are the steps from plain damage to damage with crits, treats and checkpoints.
    struct DamageSteps {
        double Base, CritDamage, CritChance, WithCrits, WithTreats, WithCheckpoints;
    };
    DamageSteps StepsFrom(double base) const;

    std::string Describe(const IncomeGeneratorInstance& generator, Wording wording) const;
    std::string Describe(const WorkerInstanceBase& worker, Wording wording) const;
    std::string Describe(const DareDiriInstance& bomb, Wording wording) const;
    std::string Describe(const ObstacleInstance& obstacle, Wording wording) const;
    std::string Describe(const GateInstance& gate, Wording wording) const;

    Inject<IncomeGeneratorFactory> _generators;
    Inject<WorkerFactory> _workers;
    Inject<PetWumbleFactory> _pet;
    Inject<DareDirisFactory> _bombs;
    Inject<ObstacleFactory> _obstacles;
    Inject<GateFactory> _gates;
    Inject<TreatBoxService> _treatBoxes;
    Inject<CheckPointStatService> _checkPoints;
    Inject<IVizeDozidService> _vizeDozid;
    Inject<ICardInfo> _cardInfo;
    Inject<ITimeService> _timeService;
};
