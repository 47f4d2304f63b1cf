#pragma once
#include <vector>

#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class CampaignProgress;
class ConfigService;
class ObstacleFactory;
struct LevelLayout;
struct ObstacleDestroyedEvent;
struct SaveDataLoadedEvent;

// What a cell of the level contains. RestrictedObstacle is a magic obstacle, which workers cannot dig at.
enum class CellType : uint8_t { None, Blocked, Generator, Obstacle, RestrictedObstacle };

// A map of what each cell of the level contains. Row 0 is the first row of the layout; cells before it are empty. The
// map has no cells until the save is loaded.
class ILevelDistribution {
public:
    virtual int Width() const = 0;
    virtual int Depth() const = 0;
    virtual CellType operator[](GridVector pos) const = 0;  // throws outside the map

protected:
    ~ILevelDistribution() = default;
};

class LevelDistribution : public LivingObject, public ILevelDistribution {
public:
    LevelDistribution();
    int Width() const override { return _width; }
    int Depth() const override { return _depth; }
    CellType operator[](GridVector pos) const override;

private:
    void OnSaveDataLoaded(const SaveDataLoadedEvent&);
    void OnObstacleDestroyed(const ObstacleDestroyedEvent& message);
    void InitialiseGrid(const LevelLayout& layout);
    void Fill(const std::vector<GridVector>& cells, CellType type);

    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ObstacleFactory> _obstacleFactory;
    int _width = 0, _depth = 0;
    std::vector<CellType> _cellDescriptions;  // row by row
};
