#include "debug/inspection/LevelObjects.h"

#include <algorithm>
#include <cmath>

#include "ads/api/IVizeDozidService.h"
#include "core/text/DurationText.h"
#include "core/text/NumberText.h"
#include "core/time/ITimeService.h"
#include "core/util/SortStably.h"
#include "debug/pages/PrintoutWords.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/darediris/DareDiriInstance.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/darediris/GlobalDareDiriSettings.h"
#include "level/gates/CheckPointStatService.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "level/workers/WorkerInstanceBase.h"
#include "level/workers/WorkerSettings.h"
#include "rewards/cards/ICardInfo.h"
#include "rewards/cards/TreatBoxService.h"

std::vector<DebugObject> LevelObjects::Gather(GroupLabel group) const {
    std::vector<DebugObject> all;
    const auto add = [&]<class T>(const T& thing, std::string label, const char* type, GridVector cell,
                                  Vec3 place) -> DebugObject& {
        DebugObject& object = all.emplace_back(DebugObject{std::move(label), type, {&thing}, cell, place, {cell}});
        if constexpr (std::is_base_of_v<LivingObject, T>) object.Target.Lifetime = lifeOf(thing);
        if constexpr (requires { thing.OccupyingGridPositions(); }) object.Cells = thing.OccupyingGridPositions();
        object.Information = [this, &thing](Wording wording) { return Describe(thing, wording); };
        return object;
    };
    const auto addMovable = [&](const auto& thing, const char* type) {
        add(thing, format("Lv. {} {}", thing.LevelIndex() + 1, thing.AnalyticNameIdentifier()), type, thing.Pos(),
            thing.ModelWorldPosition());
    };
    switch (group) {
        case GroupLabel::Generators:
            for (int i = 0; i < _generators->TotalIncomeGenerators(); ++i) {
                const IncomeGeneratorInstance& each = (*_generators)[i];
                const Vec3 place = each.Model() ? each.Model()->object().position() : each.IdPos().ToVec3XZ();
                add(each, each.BuildingDataID(), "IncomeGeneratorInstance", each.IdPos(), place)
                    .Cells.push_back(each.IdPos());
            }
            break;
        case GroupLabel::Workers:
            for (int i = 0; i < _workers->TotalActiveWorkers(); ++i) addMovable((*_workers)[i], "WorkerInstance");
            for (int i = 0; i < _pet->TotalActiveWorkers(); ++i) addMovable((*_pet)[i], "PetWumbleInstance");
            break;
        case GroupLabel::Bombs:
            for (int i = 0; i < _bombs->TotalActiveBombs(); ++i) addMovable((*_bombs)[i], "DareDiriInstance");
            break;
        case GroupLabel::Obstacles:
            for (const ObstacleInstance* each : _obstacles->RemainingObstaclesByList()) {
                DebugObject& object =
                    add(*each, each->Name, "ObstacleInstance", each->IdPos(), each->ModelWorldPosition());
                object.IsListedInSearch = each->IsDestructible();
                object.RequiresDynamicUpdate = each->IsBeingAttacked();
            }
            break;
        case GroupLabel::Gates:
            for (const auto& each : _gates->Gates())
                add(*each, "GateInstance", "GateInstance", each->IdPos(), each->ModelWorldPosition())
                    .RequiresDynamicUpdate = false;
            break;
        case GroupLabel::Invalid: break;
    }
    SortStably(all, [](const DebugObject& each) { return std::pair(each.GridPosition.z, each.GridPosition.x); });
    return all;
}

LevelObjects::DamageSteps LevelObjects::StepsFrom(double base) const {
    DamageSteps steps{base, _workers->GetWorkerCritDamageMultiplier(), _workers->GetWorkerCritChanceMultiplier(), 0, 0,
                      0};
    steps.WithCrits = CalculateDPSWithCriticalDamage(base, steps.CritChance, steps.CritDamage);
    steps.WithTreats = _treatBoxes->ModifyValue(TreatBoxStatTypes::TreatBoxWorkerDps, steps.WithCrits);
    steps.WithCheckpoints = _checkPoints->ModifyValue(CheckPointStatTypes::CheckPointWorkerDps, steps.WithTreats);
    return steps;
}

namespace {
// Builds a description line by line, in the given wording.
class DebugLines {
public:
    explicit DebugLines(Wording wording) : _wording(wording) {}

    template <class... Values>
    DebugLines& Same(std::string_view line, const Values&... values) {  // adds the line regardless of the wording
        _text += (_text.empty() ? "" : "\n") + format(line, DebugText(values)...);
        return *this;
    }
    template <class... Values>
    DebugLines& Line(std::string_view inspection, std::string_view search, const Values&... values) {
        return Same(_wording == Wording::Inspection ? inspection : search, values...);
    }
    template <class... Values>
    DebugLines& Inspection(std::string_view line, const Values&... values) {
        return _wording == Wording::Inspection ? Same(line, values...) : *this;
    }
    template <class... Values>
    DebugLines& Search(std::string_view line, const Values&... values) {
        return _wording == Wording::Search ? Same(line, values...) : *this;
    }
    const std::string& Text() const { return _text; }

private:
    const Wording _wording;
    std::string _text;
};
}  // namespace

static std::string Short(double number) { return ToShorthandOrAbbreviatedString(number); }
static std::string ThreeDecimals(double number) {
    return number < 1000 ? ToFixedString(number, 3) : ToNormalSeparatorString(number, FixedSymbols);
}
static std::string Plain(GridVector cell) { return format("{}, {}", cell.x, cell.z); }

std::string LevelObjects::Describe(const IncomeGeneratorInstance& generator, Wording wording) const {
    return DebugLines(wording)
        .Search("FactoryInfo:")
        .Same("Level: {}", generator.LevelIndex() + 1)
        .Same("State: {}", generator.GeneratorState())
        .Line("Auto Level Req: {}", "AutoLevelReq: {}", generator.LevelData().RequiredCardLevel)
        .Line("Is Manual: {}", "Manual: {}", generator.ManuelGenerated())
        .Same("Speed Multiplier: {}", generator.Cycles.GetSpeedMultiplier())
        .Same("Cycle Time: {}", ClockText(TimeSpan::FromSeconds(generator.Cycles.GetSecondsPerCycle())))
        .Line("Time to Next Payout: {}", "Time To Next Payout: {}",
              ClockText(generator.Cycles.GetTimeTillNextPayout(_timeService->NowTicks())))
        .Line("Income/Cycle: {}", "Income Per Cycle: {}", generator.GetCurrentIncomePerCycle(generator.LevelIndex()))
        .Line("Income/Second: {}", "Income Per Sec: {}", generator.GetIncomePerSecond(false))
        .Line("Is Starter Building: {}", "StarterBuilding: {}", generator.IsStarterBuilding)
        .Search("Position: {}", Plain(generator.IdPos()))
        .Line("Ready for Activation: {}", "Ready For Activation: {}", generator.ReadyForActivation())
        .Text();
}

std::string LevelObjects::Describe(const WorkerInstanceBase& worker, Wording wording) const {
    const DamageSteps steps = StepsFrom(worker.BaseDirectDPS());
    const bool works = worker.TargetPos().has_value();
    return DebugLines(wording)
        .Search("{}:", worker.WorkerType() == WorkerTypes::Normal ? "WorkerInfo" : "PetWumbleInfo")
        .Search("Pos: {}", Plain(worker.Pos()))
        .Same("Level: {}", worker.LevelIndex() + 1)
        .Inspection("Is Working: {}", works)
        .Search("IsWorking: {}", works ? "Yes" : "No")
        .Same("Multipliers:")
        .Line("\tTreat Box Worker DPS: x{}", "    TreatBoxWorkerDps: x{}", Short(steps.WithTreats / steps.WithCrits))
        .Line("\tCheck Point Worker DPS: x{}", "    CheckPointWorkerDps: x{}",
              Short(steps.WithCheckpoints / steps.WithTreats))
        .Line("\tVize Dozid Multiplier: x{}", "    Vize Dozid : x{}", _vizeDozid->DPSMultiplier())
        .Line("\tCrits:", "    Crits:")
        .Line("\t\tDamage: x{}", "        Damage: x{}", Short(steps.CritDamage))
        .Line("\t\tChance: {}%", "        Chance: {}%", Short(steps.CritChance))
        .Line("\t\tResult: x{}", "        Result: x{}", Short(steps.WithCrits / steps.Base))
        .Line("\tCards:", "    Cards")
        .Line("\t\tGlobal Worker Damage: x{}", "        GlobalWorkerDmg: x{}",
              Short(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier).value_or(1)))
        .Same("Direct Obstacle DPS:")
        .Line("\tBase: {}", "    Base: {}", Short(steps.Base))
        .Line("\tDebug Multi: x{}", "    Debug Mult: x{}", Short(worker.DebugDirectDPSMultiplier))
        .Line("\tTotal: {}", "    Total: {}", Short(worker.TotalDirectDPS()))
        .Same("Splash Obstacle DPS:")
        .Line("\tBase: {}", "    Base: {}", Short(worker.BaseSplashDPS()))
        .Line("\tDebug Multi: x{}", "    Debug Mult: x{}", Short(worker.DebugSplashDPSMultiplier))
        .Line("\tTotal: {}", "    Total: {}", Short(worker.TotalSplashDPS()))
        .Text();
}

std::string LevelObjects::Describe(const DareDiriInstance& bomb, Wording wording) const {
    const DamageSteps steps = StepsFrom(_bombs->GetBaseDamageAtLevel(bomb.LevelIndex()));
    const double worker = _workers->GetTotalDirectDPSWithAllBonusesAdded(steps.Base),
                 cards = _bombs->GetDamageMultiplier();
    return DebugLines(wording)
        .Search("DareDiriInfo:")
        .Search("Pos: {}", Plain(bomb.Pos()))
        .Same("Level: {}", bomb.LevelIndex() + 1)
        .Same("Damage:")
        .Line("\tBase: {}", "   Base: {}", ThreeDecimals(steps.Base))
        .Line("\tAdditional:", "   Additional:")
        .Line("\t\tWorker Cards:", "      Worker Cards:")
        .Line("\t\t\tCrit Dmg: x{}", "         Crit DMG: x{}", ToFixedString(steps.CritDamage, 3))
        .Line("\t\t\tCrit Chance: x{}", "         Crit Chance: x{}", ToFixedString(steps.CritChance, 3))
        .Line("\t\t\t\tApplied: {}", "            Applied: {}", ToFixedString(steps.WithCrits - steps.Base, 3))
        .Line("\t\t\tTreat Box: x{} -> Dmg: {}", "         Treat Box: x{} -> DMG: {}",
              ToFixedString(steps.WithTreats / steps.WithCrits, 3), ThreeDecimals(steps.WithTreats - steps.WithCrits))
        .Line("\t\t\tCheckPoint: x{} -> Dmg: {}", "         CheckPoint: x{} -> DMG: {}",
              ToFixedString(steps.WithCheckpoints / steps.WithTreats, 3),
              ThreeDecimals(steps.WithCheckpoints - steps.WithTreats))
        .Line("\t\t\tTotal Dmg: {}", "         Total DMG: {}", ThreeDecimals(worker - steps.Base))
        .Line("\t\tDareDiri Cards:", "      DareDiri Cards:")
        .Line("\t\t\tMultiplier: x{}", "         Multiplier: x{}", ThreeDecimals(cards))
        .Line("\t\t\tDmg: {}", "         DMG: {}", ThreeDecimals(worker * cards - worker))
        .Line("\tSecs: {}s", "   Secs: {}s", _bombs->Settings().DPSMultiplier)
        .Line("\tTotal: {}", "   Total: {}", ThreeDecimals(bomb.ExplosiveDamage()))
        .Text();
}

std::string LevelObjects::Describe(const ObstacleInstance& obstacle, Wording wording) const {
    const double percent = obstacle.HealthLeft() / obstacle.MaxHealth * 100;
    const std::optional<TimeSpan> left = obstacle.TimeTillDestroy();
    return DebugLines(wording)
        .Search("ObstacleInfo:")
        .Search("Pos: {}", Plain(obstacle.IdPos()))
        .Same("Level: {}", obstacle.LevelIndex() + 1)
        .Inspection("Is Structure: {}", obstacle.IsAStructure())
        .Search("Is Structure: {}", obstacle.IsAStructure() ? "YES" : "NO")
        .Line("Being Attacked: {}", "BeingAttacked: {}", obstacle.IsBeingAttacked())
        .Same("Health:")
        .Inspection("\tMultiplier: {}", Short(obstacle.ObstacleMultiplier))
        .Same("\tRaw: {} / {}", Short(obstacle.HealthLeft()), Short(obstacle.MaxHealth))
        .Inspection("\tPercent: {}%", ToFixedString(percent, 2))
        .Search("\tPercent: {}%", std::ceil(percent))
        .Same("DPS:")
        .Same("\tDirect: {}", Short(obstacle.CurrentDirectDPSApplied()))
        .Same("\tSplash: {}", Short(obstacle.CurrentSplashDPSApplied()))
        .Same("\tMultiplier: {}", Short(obstacle.DPSDamageMultiplier()))
        .Same("\tTotal: {}", Short(obstacle.CurrentTotalDPSApplied()))
        .Inspection("Time Remaining: {}", left ? ClockText(*left) : "N/A")
        .Search("Health:")
        .Search("\tMultiplier: {}", Short(obstacle.ObstacleMultiplier))
        .Search("TimeRemaining: {}", left ? TimeToDynamicString(*left) : "n/a")
        .Line("Is Destructible: {}", "IsDestructible: {}", obstacle.IsDestructible())
        .Text();
}

std::string LevelObjects::Describe(const GateInstance& gate, Wording wording) const {
    return DebugLines(wording)
        .Search("GateInfo:")
        .Search("Pos: {}", Plain(gate.IdPos()))
        .Same("Opened: {}", gate.Opened())
        .Line("Ready To Open: {}", "ReadyToOpen: {}", gate.ReadyToOpen())
        .Text();
}
