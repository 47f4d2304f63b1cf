#include <algorithm>

#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "presentation/assets/Material.h"

namespace {
// Draws rings of foam around objects in water.
class ProximityFoamController : public Component {
public:
    void AddObstacle(SceneObject* obstacle);
    void RemoveObstacle(SceneObject* obstacle);
    void ClearRuntimeObstacles() { _runtimeObstacles.clear(); }

protected:
    void LateUpdate() override;
    void OnDisable() override;

    AssetReferenceMaterial material;
    float foamRadius = 1.5f;
    std::vector<Ref<SceneObject>> initialObstacles, _runtimeObstacles;

private:
    void ShowRing(size_t index, Vec3 place);
    void HideRings(size_t from);
    std::vector<Ref<ModelView>> _rings;
};
}  // namespace

CONTENT(ProximityFoamController, material, foamRadius, initialObstacles, _runtimeObstacles)

void ProximityFoamController::AddObstacle(SceneObject* obstacle) {
    if (std::ranges::find(_runtimeObstacles, obstacle) == _runtimeObstacles.end())
        _runtimeObstacles.push_back(obstacle);
}

void ProximityFoamController::RemoveObstacle(SceneObject* obstacle) {
    std::erase_if(_runtimeObstacles, [obstacle](const auto& each) { return each == obstacle; });
}

void ProximityFoamController::LateUpdate() {
    if (!material) return;
    size_t shown = 0;
    for (const auto* obstacles : {&initialObstacles, &_runtimeObstacles}) {
        for (const Ref<SceneObject>& obstacle : *obstacles) {
            if (obstacle) ShowRing(shown++, obstacle->position());
        }
    }
    HideRings(shown);
}

void ProximityFoamController::OnDisable() { HideRings(0); }

void ProximityFoamController::ShowRing(size_t index, Vec3 place) {
    if (index == _rings.size()) {
        auto& ring = object().addChild("Foam").add<ModelView>();
        ring.setModel("foam", material->Vars);  // the model's radius is 1
        ring.setShadows(false, false);
        _rings.emplace_back(&ring);
    }
    ModelView& ring = *_rings[index];
    ring.setEnabled(true);
    ring.object().setPosition({place.x, object().position().y, place.z});
    ring.object().setLocalScale({foamRadius, 1, foamRadius});
}

void ProximityFoamController::HideRings(size_t from) {
    for (size_t i = from; i < _rings.size(); ++i) {
        if (_rings[i]) _rings[i]->setEnabled(false);
    }
}
