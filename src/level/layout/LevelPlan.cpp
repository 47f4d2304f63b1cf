#include "level/layout/LevelPlan.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/data/typed_pointer.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"

CONTENT(LevelPlan, Legend, Levels)

static int toughnessOfRow(int row, const std::vector<GateGridObject>& gates, const std::vector<int>& toughness) {
    constexpr int freeRowsBehindGate = 2;
    int firstRow = 0, first = 0;
    for (size_t i = 0; i < gates.size(); ++i) {
        const int gateRow = gates[i].IdPos.z;
        if (row == gateRow) return toughness[i];
        if (row < gateRow) {
            const float way = float(std::max(row - firstRow, 0)) / float(std::max(gateRow - firstRow, 1));
            return first + int(std::lround(way * float(toughness[i] - first)));
        }
        firstRow = gateRow + gates[i].Size.z + freeRowsBehindGate;
        first = toughness[i];
    }
    return first;
}

static ObstacleRewardTypes withBetterChest(ObstacleRewardTypes reward, int tiers) {
    if (reward < ObstacleRewardTypes::ChestTier1 || reward > ObstacleRewardTypes::ChestTier7) return reward;
    return std::min(ObstacleRewardTypes(int(reward) + tiers), ObstacleRewardTypes::ChestTier7);
}

// When remote config changes the plan, reloads the levels that use it. They register again in ApplyTo.
void LevelPlan::Loaded(const Json&, FieldReader&) {
    for (const Ref<LevelLayout>& level : std::exchange(_levels, {})) {
        if (level && !std::ranges::count(_levels, level)) assetChanged(*level);
    }
}

std::string LevelPlan::ApplyTo(LevelLayout& layout) {
    _levels.push_back(&layout);
    const auto found = Levels.find(layout.Id());
    if (found == Levels.end()) return format("{} has no numbers for this level", name());
    const LevelBalance& numbers = found->second;
    if (numbers.Gates.size() != layout.Gates.size())
        return format("{} has numbers for {} gates, the map has {}", name(), numbers.Gates.size(), layout.Gates.size());
    if (numbers.Bells.size() != layout.MetaObstacles.size()) {
        return format("{} has numbers for {} magic obstacles, the map has {}", name(), numbers.Bells.size(),
                      layout.MetaObstacles.size());
    }

    const auto toughen = [&](auto& records) {
        for (ObstacleGridObject& record : records) {
            const int row = toughnessOfRow(record.IdPos.z, layout.Gates, numbers.Gates);
            record.LevelIndex = std::max(record.LevelIndex + row, 0);
        }
    };
    toughen(layout.Obstacles);
    toughen(layout.IncomeGenerators);
    toughen(layout.Gates);
    for (ObstacleGridObject& obstacle : layout.Obstacles)
        obstacle.ObstacleRewardType = withBetterChest(obstacle.ObstacleRewardType, numbers.BetterChests);
    for (IncomeGeneratorGridObject& building : layout.IncomeGenerators) {
        building.RequiredCardLevel = numbers.RequiredCardLevel;
        building.IncomeGeneratorVariation = building.IdPos.x < LevelGridShape::Columns / 2
                                                ? IncomeGeneratorVariationTypes::Standard_Left
                                                : IncomeGeneratorVariationTypes::Standard_Right;
    }
    for (size_t i = 0; i < numbers.Bells.size(); ++i) {
        layout.MetaObstacles[i].MetaObstacleIndex = numbers.Bells[i].Wumble;
        layout.MetaObstacles[i].LevelIndex = numbers.Bells[i].Level - 1;
    }
    if (!layout.Gates.empty() && !numbers.GateCard.empty()) layout.Gates.front().ForceUnlockCardID = numbers.GateCard;
    return "";
}
