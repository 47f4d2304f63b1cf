#include "level/paths/LevelDistribution.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/SaveMessages.h"
#include "engine/base/error.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/ObstacleMessages.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"

LevelDistribution::LevelDistribution() { on(&LevelDistribution::OnSaveDataLoaded); }

// Builds the map once per level, when the save is loaded and the remaining obstacles are known.
void LevelDistribution::OnSaveDataLoaded(const SaveDataLoadedEvent&) {
    off(&LevelDistribution::OnSaveDataLoaded);
    on(&LevelDistribution::OnObstacleDestroyed);
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>();
    if (levels && levels->TotalLevels()) InitialiseGrid(levels->GetSavedLevel(_campaignProgress->CurrentMainLevelId()));
}

void LevelDistribution::InitialiseGrid(const LevelLayout& layout) {
    _width = LevelGridShape::Columns;
    for (const GridObject* object : layout.AllMapObjects()) _depth = std::max(_depth, object->IdPos.z + object->Size.z);
    _cellDescriptions.assign(_width * _depth, CellType::None);
    for (const GridObject& barrier : layout.Barriers) Fill(barrier.GetOccupyingGridPositions(), CellType::Blocked);
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList())
        Fill(obstacle->OccupyingGridPositions(), CellType::Obstacle);
    for (const GridObject& generator : layout.IncomeGenerators)
        Fill(generator.GetOccupyingGridPositions(), CellType::Generator);
    for (const GridObject& obstacle : layout.MetaObstacles) {
        if ((*this)[obstacle.IdPos] == CellType::Obstacle)  // cells of removed magic obstacles are free
            Fill(obstacle.GetOccupyingGridPositions(), CellType::RestrictedObstacle);
    }
}

void LevelDistribution::Fill(const std::vector<GridVector>& cells, CellType type) {
    for (const GridVector cell : cells) {
        if (cell.x >= 0 && cell.x < _width && cell.z >= 0 && cell.z < _depth)
            _cellDescriptions[cell.x + cell.z * _width] = type;
    }
}

CellType LevelDistribution::operator[](GridVector pos) const {
    if (pos.x < 0 || pos.x >= _width)
        throw Error("Width index {} is outside of the usable range 0-{}", pos.x, _width - 1);
    if (pos.z >= _depth) throw Error("Row {} is beyond the last one, {}", pos.z, _depth - 1);
    return pos.z < 0 ? CellType::None : _cellDescriptions[pos.x + pos.z * _width];
}

void LevelDistribution::OnObstacleDestroyed(const ObstacleDestroyedEvent& message) {
    if (message.Kind() == ObstacleKinds::IncomeGenerator) return;  // the building stays
    Fill(message.occupyingPositions, CellType::None);
}
