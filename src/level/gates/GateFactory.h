#pragma once
#include "engine/base/scope.h"
#include "level/api/ObstacleGridObject.h"

class LevelObjectFactory;
class SceneObject;

// The gates of the level. None can be opened yet.
class GateFactory : public Living {
public:
    void CreateInstance(const GateGridObject& gate, SceneObject& object, const std::string& visualElement,
                        bool isLastLevel);

    std::vector<GridVector> GetAllGatePositions() const;   // the first cell of each, the nearest first
    std::vector<GridVector> GetNextGatePositions() const;  // all cells of the next one to open

private:
    std::vector<const GateGridObject*> _gates;  // the nearest first
    Inject<LevelObjectFactory> _levelObjectFactory;
};
