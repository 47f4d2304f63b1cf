#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class ModelView;

// Rings of foam around what stands in water.
class ProximityFoamController : public Component {
public:
    void AddObstacle(SceneObject* obstacle);
    void RemoveObstacle(SceneObject* obstacle);
    void ClearRuntimeObstacles() { _runtimeObstacles.clear(); }

protected:
    void LateUpdate() override;
    void OnDisable() override;

    AssetReferenceMaterial material;  // of the foam
    float foamRadius = 1.5f;
    std::vector<Ref<SceneObject>> initialObstacles, _runtimeObstacles;

private:
    void ShowRing(size_t index, Vec3 place);
    void HideRings(size_t from);
    std::vector<Ref<ModelView>> _rings;
};
