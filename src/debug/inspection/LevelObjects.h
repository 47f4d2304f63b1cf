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

// The wording of an object's description. The debug page "Object Info" uses Inspection, and "Object Search" uses
// Search.
enum class Wording { Inspection, Search };

// A snapshot of an object in the level, valid only in the current frame. To find the object again later, keep its
// Identity.
struct DebugObject {
    struct Identity {
        const void* Address = nullptr;
        Life Lifetime = Life::always();  // needed because another object may reuse the address
        bool Is(const DebugObject& object) const { return Address == object.Target.Address && Lifetime.going(); }
    };
    std::string Label;
    const char* TypeName = "";
    Identity Target;
    GridVector GridPosition;
    Vec3 WorldPosition;
    std::vector<GridVector> Cells;  // all cells that the object covers
    bool IsListedInSearch = true;
    bool RequiresDynamicUpdate = true;  // whether "Object Info" refreshes the description while tracking is on
    std::function<std::string(Wording)> Information{};
};

// Lists the objects in the level, and describes their stats.
class LevelObjects {
public:
    std::vector<DebugObject> Gather(GroupLabel group) const;  // returns the objects sorted by row, then by column

private:
    // Damage before and after each bonus. Bonuses apply in this order: crits, treat boxes, checkpoints.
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
