#pragma once
#include "core/types/GridVector.h"
#include "engine/base/scope.h"

class ConfigService;
class Crew;
class DynamicMonoManager;
class IGridStateInfoProvider;
class LevelKit;
class ObstacleFactory;
struct WorkerPickedUpByPlayerEvent;

// While the player holds a worker or the pet, highlights the free cells from which it could dig.
class PlacementHighlightController : public LivingObject {
public:
    PlacementHighlightController();

private:
    void ShowPlacementHighlight(const WorkerPickedUpByPlayerEvent& held);
    void HidePlacementHighlight();
    std::vector<GridVector> FindWorkPlaces(std::optional<GridVector> heldPos) const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<LevelKit> _levelKit;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<Crew> _crew;
    std::string _tile;  // prefab address of a highlight tile
    std::vector<Ref<DynamicMonoManager>> _tiles;
};
