#include "tutorial/targets/LevelChoices.h"

#include <algorithm>

#include "level/boxes/BoxFactory.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/gates/GateController.h"
#include "level/gates/GateFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "level/workers/WorkerFactory.h"
#include "tutorial/targets/FTUETarget.h"

const BoxInstance* FindBox(const BoxFactory& boxes, RewardBoxTypes type, RewardTypes content) {
    const BoxInstance* newest = nullptr;
    for (const BoxInstance& box : boxes.Boxes()) {
        if (box.RewardBoxType() == type && box.RewardType() == content) newest = &box;
    }
    return newest;
}

const BoxInstance* FindBoxInView(const BoxFactory& boxes) {
    const auto found =
        std::ranges::find_if(boxes.Boxes(), [](const BoxInstance& box) { return IsInViewOfCamera(box.ModelPos()); });
    return found == boxes.Boxes().end() ? nullptr : &*found;
}

const GateInstance* FindGateToOpen(const GateFactory& gates, const GateController& controller) {
    for (const auto& gate : gates.Gates()) {
        if (!gate->Opened() && controller.CanOpenGate(gate->IdPos()) && IsClearOfHud(gate->ModelWorldPosition()))
            return gate.get();
    }
    return nullptr;
}

const LevelGenericModel* FindChestInView(const LevelChestFactory& chests, const LevelTreatBoxFactory& treatBoxes) {
    const auto findAmong = [](const auto& pickups) -> const LevelGenericModel* {
        const auto isInView = [](const auto& each) { return IsInViewOfCamera(each->Pos().ToVec3XZ()); };
        const auto found = std::ranges::find_if(pickups, isInView);
        return found == pickups.end() ? nullptr : (*found)->Model.get();
    };
    const LevelGenericModel* chest = findAmong(chests.Instances());
    return chest ? chest : findAmong(treatBoxes.Instances());
}

const LevelChestInstance* FindMagicChest(const LevelChestFactory& chests) {
    static const std::vector<ChestTypes> magic{ChestTypes::MagicWumbleSmall, ChestTypes::MagicWumbleLarge};
    return chests.FirstOfTypes(magic);
}

bool HasPartner(const WorkerFactory& workers, const MovableMarkerInstanceBase& worker) {
    for (int i = 0; i < workers.TotalActiveWorkers(); ++i) {
        if (&workers[i] != &worker && workers[i].LevelIndex() == worker.LevelIndex()) return true;
    }
    return false;
}

const ObstacleInstance* FindSlowObstacle(const ObstacleFactory& obstacles, float minutes) {
    for (const ObstacleInstance* obstacle : obstacles.RemainingObstaclesByList()) {
        // Skip obstacles with a button floating above them, because the button would take the player's tap.
        const bool isUnderPin = obstacle->HoldsTreatBox() || obstacle->IsAStructure();
        if (isUnderPin || !obstacle->IsBeingAttacked() || obstacle->HealthLeft() >= obstacle->MaxHealth) continue;
        const auto left = obstacle->TimeTillDestroy();
        if (!left || *left >= TimeSpan::FromMinutes(minutes)) return obstacle;
    }
    return nullptr;
}

bool Accepts(const AcceptedBuildingStates& states, const IncomeGeneratorInstance& building) {
    const auto entry = states.find(building.GeneratorState());
    return entry != states.end() && entry->second;
}

bool IsInViewOfCamera(const IncomeGeneratorInstance& building) {
    return building.Model() && IsInViewOfCamera(building.Model()->object().position());
}

std::vector<IncomeGeneratorInstance*> BuildingsByRow(const IncomeGeneratorFactory& buildings) {
    std::vector<IncomeGeneratorInstance*> all;
    for (int i = 0; i < buildings.TotalIncomeGenerators(); ++i) all.push_back(&buildings[i]);
    std::ranges::sort(all, {},
                      [](const auto* building) { return std::pair(building->IdPos().z, building->IdPos().x); });
    return all;
}
