#pragma once
#include <vector>

#include "core/types/GridVector.h"

class IGridStateInfoProvider;
class IWorkerInfoProviderBase;
class ObstacleFactory;
class ObstacleInstance;

// Returns the cells of the pet and of all workers outside boxes, without duplicates. The pet is included even while it
// is off the grid.
std::vector<GridVector> GetAllWorkerPositions(const std::vector<IWorkerInfoProviderBase*>& families);

// Returns whether the obstacle is being dug, or a worker can be placed next to it.
bool IsObstacleAccessible(const ObstacleInstance& obstacle, const std::vector<GridVector>& workerPositions,
                          const IGridStateInfoProvider& gridState, bool restrictToCurrentPlayArea);
float GetClosestDistanceFromPoint(const ObstacleInstance& obstacle, GridVector point);

// The gates divide a level into sections. `depthMarkers` are the rows of the gates, in ascending order.
int GetSectionIndex(int depth, const std::vector<int>& depthMarkers);
std::vector<ObstacleInstance*> GetObstaclesInSameSection(int sectionIndex, const ObstacleFactory& factory,
                                                         const std::vector<int>& depthMarkers);
