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
        if constexpr (std::is_base_of_v<Living, T>) object.Target.Lifetime = lifeOf(thing);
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

// Both wordings of a text take the same values, by their numbers.
template <class... Values>
static std::string Say(Wording wording, std::string_view inspection, std::string_view search, const Values&... values) {
    return format(wording == Wording::Inspection ? inspection : search, DebugText(values)...);
}
static std::string Short(double number) { return ToShorthandOrAbbreviatedString(number); }
static std::string ThreeDecimals(double number) {
    return number < 1000 ? ToFixedString(number, 3) : ToNormalSeparatorString(number);
}
static std::string Plain(GridVector cell) { return format("{}, {}", cell.x, cell.z); }

std::string LevelObjects::Describe(const IncomeGeneratorInstance& generator, Wording wording) const {
    return Say(wording,
               "Level: {0}\nState: {1}\nAuto Level Req: {2}\nIs Manual: {3}\nSpeed Multiplier: {4}\nCycle Time: {5}\n"
               "Time to Next Payout: {6}\nIncome/Cycle: {7}\nIncome/Second: {8}\nIs Starter Building: {9}\n"
               "Ready for Activation: {10}",
               "FactoryInfo:\nLevel: {0}\nState: {1}\nAutoLevelReq: {2}\nManual: {3}\nSpeed Multiplier: {4}\n"
               "Cycle Time: {5}\nTime To Next Payout: {6}\nIncome Per Cycle: {7}\nIncome Per Sec: {8}\n"
               "StarterBuilding: {9}\nPosition: {11}\nReady For Activation: {10}",
               generator.LevelIndex() + 1, generator.GeneratorState(), generator.LevelData().RequiredCardLevel,
               generator.ManuelGenerated(), generator.GetSpeedMultiplier(),
               ClockText(TimeSpan::FromSeconds(generator.GetSecondsPerCycle())),
               ClockText(generator.GetTimeTillNextPayout(_timeService->NowTicks())),
               generator.GetCurrentIncomePerCycle(generator.LevelIndex()), generator.GetIncomePerSecond(false),
               generator.IsStarterBuilding, generator.ReadyForActivation(), Plain(generator.IdPos()));
}

std::string LevelObjects::Describe(const WorkerInstanceBase& worker, Wording wording) const {
    const DamageSteps steps = StepsFrom(worker.BaseDirectDPS());
    const bool works = worker.TargetPos().has_value();
    return Say(wording, "Level: {0}\nIs Working: {1}\n", "{3}:\nPos: {4}\nLevel: {0}\nIsWorking: {2}\n",
               worker.LevelIndex() + 1, works, works ? "Yes" : "No",
               worker.WorkerType() == WorkerTypes::Normal ? "WorkerInfo" : "PetWumbleInfo", Plain(worker.Pos())) +
           Say(wording,
               "Multipliers:\n\tTreat Box Worker DPS: x{}\n\tCheck Point Worker DPS: x{}\n\tVize Dozid Multiplier: "
               "x{}\n"
               "\tCrits:\n\t\tDamage: x{}\n\t\tChance: {}%\n\t\tResult: x{}\n\tCards:\n\t\tGlobal Worker Damage: x{}\n"
               "Direct Obstacle DPS:\n\tBase: {}\n\tDebug Multi: x{}\n\tTotal: {}\n"
               "Splash Obstacle DPS:\n\tBase: {}\n\tDebug Multi: x{}\n\tTotal: {}",
               "Multipliers:\n    TreatBoxWorkerDps: x{}\n    CheckPointWorkerDps: x{}\n    Vize Dozid : x{}\n"
               "    Crits:\n        Damage: x{}\n        Chance: {}%\n        Result: x{}\n"
               "    Cards\n        GlobalWorkerDmg: x{}\n"
               "Direct Obstacle DPS:\n    Base: {}\n    Debug Mult: x{}\n    Total: {}\n"
               "Splash Obstacle DPS:\n    Base: {}\n    Debug Mult: x{}\n    Total: {}",
               Short(steps.WithTreats / steps.WithCrits), Short(steps.WithCheckpoints / steps.WithTreats),
               _vizeDozid->DPSMultiplier(), Short(steps.CritDamage), Short(steps.CritChance),
               Short(steps.WithCrits / steps.Base),
               Short(_cardInfo->TryGetStatCardValue(CardStatTypes::GlobalWorkerDamageMultiplier).value_or(1)),
               Short(steps.Base), Short(worker.DebugDirectDPSMultiplier), Short(worker.TotalDirectDPS()),
               Short(worker.BaseSplashDPS()), Short(worker.DebugSplashDPSMultiplier), Short(worker.TotalSplashDPS()));
}

std::string LevelObjects::Describe(const DareDiriInstance& bomb, Wording wording) const {
    const DamageSteps steps = StepsFrom(_bombs->GetBaseDamageAtLevel(bomb.LevelIndex()));
    const double worker = _workers->GetTotalDirectDPSWithAllBonusesAdded(steps.Base),
                 cards = _bombs->GetDamageMultiplier();
    return Say(wording, "Level: {0}\n", "DareDiriInfo:\nPos: {1}\nLevel: {0}\n", bomb.LevelIndex() + 1,
               Plain(bomb.Pos())) +
           Say(wording,
               "Damage:\n\tBase: {}\n\tAdditional:\n\t\tWorker Cards:\n\t\t\tCrit Dmg: x{}\n\t\t\tCrit Chance: x{}\n"
               "\t\t\t\tApplied: {}\n\t\t\tTreat Box: x{} -> Dmg: {}\n\t\t\tCheckPoint: x{} -> Dmg: {}\n"
               "\t\t\tTotal Dmg: {}\n\t\tDareDiri Cards:\n\t\t\tMultiplier: x{}\n\t\t\tDmg: {}\n\tSecs: {}s\n\tTotal: "
               "{}",
               "Damage:\n   Base: {}\n   Additional:\n      Worker Cards:\n         Crit DMG: x{}\n"
               "         Crit Chance: x{}\n            Applied: {}\n         Treat Box: x{} -> DMG: {}\n"
               "         CheckPoint: x{} -> DMG: {}\n         Total DMG: {}\n      DareDiri Cards:\n"
               "         Multiplier: x{}\n         DMG: {}\n   Secs: {}s\n   Total: {}",
               ThreeDecimals(steps.Base), ToFixedString(steps.CritDamage, 3), ToFixedString(steps.CritChance, 3),
               ToFixedString(steps.WithCrits - steps.Base, 3), ToFixedString(steps.WithTreats / steps.WithCrits, 3),
               ThreeDecimals(steps.WithTreats - steps.WithCrits),
               ToFixedString(steps.WithCheckpoints / steps.WithTreats, 3),
               ThreeDecimals(steps.WithCheckpoints - steps.WithTreats), ThreeDecimals(worker - steps.Base),
               ThreeDecimals(cards), ThreeDecimals(worker * cards - worker), _bombs->Settings().DPSMultiplier,
               ThreeDecimals(bomb.ExplosiveDamage()));
}

std::string LevelObjects::Describe(const ObstacleInstance& obstacle, Wording wording) const {
    const double percent = obstacle.HealthLeft() / obstacle.MaxHealth * 100;
    const std::optional<TimeSpan> left = obstacle.TimeTillDestroy();
    return Say(wording, "Level: {0}\nIs Structure: {1}\nBeing Attacked: {2}\n",
               "ObstacleInfo:\nPos: {4}\nLevel: {0}\nIs Structure: {3}\nBeingAttacked: {2}\n",
               obstacle.LevelIndex() + 1, obstacle.IsAStructure(), obstacle.IsBeingAttacked(),
               obstacle.IsAStructure() ? "YES" : "NO", Plain(obstacle.IdPos())) +
           Say(wording,
               "Health:\n\tMultiplier: {0}\n\tRaw: {1} / {2}\n\tPercent: {3}%\n"
               "DPS:\n\tDirect: {5}\n\tSplash: {6}\n\tMultiplier: {7}\n\tTotal: {8}\n"
               "Time Remaining: {9}\nIs Destructible: {11}",
               "Health:\n\tRaw: {1} / {2}\n\tPercent: {4}%\nDPS:\n\tDirect: {5}\n\tSplash: {6}\n\tMultiplier: {7}\n"
               "\tTotal: {8}\nHealth:\n\tMultiplier: {0}\nTimeRemaining: {10}\nIsDestructible: {11}",
               Short(obstacle.ObstacleMultiplier), Short(obstacle.HealthLeft()), Short(obstacle.MaxHealth),
               ToFixedString(percent, 2), std::ceil(percent), Short(obstacle.CurrentDirectDPSApplied()),
               Short(obstacle.CurrentSplashDPSApplied()), Short(obstacle.DPSDamageMultiplier()),
               Short(obstacle.CurrentTotalDPSApplied()), left ? ClockText(*left) : "N/A",
               left ? TimeToDynamicString(*left) : "n/a", obstacle.IsDestructible());
}

std::string LevelObjects::Describe(const GateInstance& gate, Wording wording) const {
    return Say(wording, "Opened: {0}\nReady To Open: {1}", "GateInfo:\nPos: {2}\nOpened: {0}\nReadyToOpen: {1}",
               gate.Opened(), gate.ReadyToOpen(), Plain(gate.IdPos()));
}
