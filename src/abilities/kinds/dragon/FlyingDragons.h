#pragma once
#include <map>
#include <optional>

#include "abilities/framework/ModelCache.h"
#include "abilities/kinds/dragon/DragonsBreath.h"

class IGridStateInfoProvider;
class ObstacleSearch;

// Makes each Wumble with Dragon's Breath circle above its furthest burning area, if that area is in the section being
// played. While the Wumble flies, its standing model is removed from the level.
class FlyingDragons : public LivingObject {
public:
    using Records = std::map<int64_t, Saved<DragonsBreathLevelData>>;  // keyed by ability instance ID

    explicit FlyingDragons(const DragonsBreathSequenceSettings& settings) : _settings(settings) {}
    ~FlyingDragons() override { end(); }

    void UpdateVisualiserElements(const Records& records, GridVector areaSize);  // restarts all flights

private:
    std::optional<Vec3> PlaceAbove(const DragonsBreathLevelData& record) const;
    void TakeOff(int64_t instanceId);
    void Land(int64_t instanceId);
    Task<> Circle(ModelClaim dragon, Vec3 centre, GridVector areaSize);

    const DragonsBreathSequenceSettings& _settings;
    Inject<Scope> _scope;
    Inject<ModelCache> _modelCache;
    Inject<ObstacleSearch> _search;
    Inject<IGridStateInfoProvider> _grid;
    Inject<GlobalElementRegister> _elements;
    std::map<int64_t, ModelClaim> _visualElements;
    std::vector<Task<>> _orbits;
};
