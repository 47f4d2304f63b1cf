#include "engine/scene/scene.h"

namespace {
// Tilts a flat object in the level towards the camera.
class WorldSpaceBillboard : public Component {
protected:
    void Start() override { object().setLocalRotation(Quat::fromEuler({65, 0, 0})); }
};
}  // namespace
CONTENT(WorldSpaceBillboard)
