#pragma once
#include <vector>

#include "core/types/GridVector.h"

class IGridStateInfoProvider;
class IWorkerInfoProviderBase;
class ObstacleFactory;
class ObstacleInstance;

// Returns the cells of the pet and of all workers who are out of their boxes, each cell once. The pet counts even while
// it rests outside the grid.
std::vector<GridVector> GetAllWorkerPositions(const std::vector<IWorkerInfoProviderBase*>& families);

// Tells whether the obstacle is attacked, or one of the workers can be put beside it.
bool IsObstacleAccessible(const ObstacleInstance& obstacle, const std::vector<GridVector>& workerPositions,
                          const IGridStateInfoProvider& gridState, bool restrictToCurrentPlayArea);
float GetClosestDistanceFromPoint(const ObstacleInstance& obstacle, GridVector point);

// `depthMarkers` are the rows of the gates in ascending order. They divide a level into sections.
int GetSectionIndex(int depth, const std::vector<int>& depthMarkers);
std::vector<ObstacleInstance*> GetObstaclesInSameSection(int sectionIndex, const ObstacleFactory& factory,
                                                         const std::vector<int>& depthMarkers);
