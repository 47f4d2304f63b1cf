#pragma once
#include <map>
#include <optional>

#include "abilities/framework/ModelCache.h"
#include "abilities/kinds/dragon/DragonsBreath.h"

class IGridStateInfoProvider;
class ObstacleSearch;

// Lets each Wumble that has Dragon's Breath circle above its furthest fire, if that lies in the part of the level that
// is being played. While such a Wumble flies, it does not also stand in the level.
class FlyingDragons : public LivingObject {
public:
    using Records = std::map<int64_t, Saved<DragonsBreathLevelData>>;  // by the ability's instance id

    explicit FlyingDragons(const DragonsBreathSequenceSettings& settings) : _settings(settings) {}
    ~FlyingDragons() override { end(); }

    void UpdateVisualiserElements(const Records& records, GridVector areaSize);  // every flight begins anew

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
