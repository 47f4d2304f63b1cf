#include "engine/base/scope.h"
#include "engine/canvas/touch.h"
#include "engine/scene/scene.h"
#include "presentation/camera/CameraController.h"

namespace {
// Belongs to a button over the level that spends something. A finger that comes down on it while the level still rolls
// only stops that.
class CatchesLevel : public Component, public Draggable {
public:
    bool takesDrag(Vec2) const override { return false; }
    bool OnHold() override { return _camera->RollsFast(); }
    void OnDragBegin(const Touch&) override {}
    void OnDrag(const Touch&) override {}
    void OnDragEnd(const Touch&) override {}

private:
    Inject<CameraController> _camera;
};
}  // namespace
CONTENT(CatchesLevel)
