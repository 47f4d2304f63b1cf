#include "engine/scene/prefab.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/assets/Material.h"
#include "presentation/effects/dress/MaterialSwapperManager.h"

// A component for obstacle models. Runs actions from the prefab when the end-of-level celebration starts and ends:
//
//     "ObstacleEventReciever": {"_onCutsceneBegin": [["ModifyYScale", 0.2]], "_onCutsceneEnded": [["ModifyYScale", 1]]}
class ObstacleEventReciever : public Component {
public:
    void ModifyYScale(float y) {
        const Vec3 scale = object().localScale();
        object().setLocalScale({scale.x, y, scale.z});
    }
    void SwapMaterial(Asset<Material> material) {
        if (_mesh && material) _mesh->SetMaterials({material.get()});
    }

protected:
    void Awake() override {
        on([this](const PlayEndLevelCelebrationEvent&) { Do(_onCutsceneBegin); });
        on([this](const StoppedEndLevelCelebrationEvent&) { Do(_onCutsceneEnded); });
    }

    std::vector<Action> _onCutsceneBegin, _onCutsceneEnded;
    Ref<MaterialSwapperManager> _mesh;

private:
    static void Do(const std::vector<Action>& actions) {
        for (const Action& action : actions) action();
    }
};
CONTENT(ObstacleEventReciever, _onCutsceneBegin, _onCutsceneEnded, _mesh, ACTION(ModifyYScale), ACTION(SwapMaterial))
