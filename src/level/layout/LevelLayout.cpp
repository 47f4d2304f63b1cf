#include "level/layout/LevelLayout.h"

#include <algorithm>

#include "level/layout/LevelPlan.h"

CONTENT(LevelLayout, LevelVersion, ReplacementLevelID, BackgroundAddressableId, UsesFog, FogToUse, BonusScrollDistance,
        Map, Legend, Plan, StartingBonusSecondsOfGold, StandardObstacleHealthMultiOverride,
        CheckPointHealthMultiOverride, EndGateHealthMultiOverride, FactoryHealthMultiOverride,
        BasicObstacleRewardListSettings, CoOpetitionRaceSettings, MiniGameSettings)

void LevelLayout::Loaded(const Json& file, FieldReader& reader) {
    Barriers = {};  // Clear all lists, because a remote config change reloads the same level.
    Obstacles = {};
    IncomeGenerators = {};
    Gates = {};
    MetaObstacles = {};
    LevelPlan* plan = Plan.get();
    Legend.PlanEntries = plan ? &plan->Legend : nullptr;
    ReadLevelMap(*this, file, reader);
    const std::string problem = plan ? plan->ApplyTo(*this) : "";
    if (!problem.empty()) reader.error(file["Plan"], problem);
}

std::string LevelLayout::GetLevelAnalyticID() const {
    return LevelVersion == 0 ? Id() : format("{}_v{}", Id(), LevelVersion);
}

int LevelLayout::GetTotalObjectCount() const {
    return int(Barriers.size() + Gates.size() + MetaObstacles.size() + IncomeGenerators.size() + Obstacles.size());
}

std::vector<const GridObject*> LevelLayout::AllMapObjects() const {
    std::vector<const GridObject*> all;
    all.reserve(GetTotalObjectCount());
    const auto add = [&](const auto& records) {
        for (const GridObject& record : records) all.push_back(&record);
    };
    add(Barriers);
    add(Gates);
    add(MetaObstacles);
    add(IncomeGenerators);
    add(Obstacles);
    return all;
}

GridVector LevelLayout::GetMaxGridLength() const {
    GridVector most;
    for (const GridObject* object : AllMapObjects()) {
        for (const GridVector cell : object->GetOccupyingGridPositions())
            most = {std::max(most.x, cell.x), std::max(most.z, cell.z)};
    }
    return most;
}
