#include "presentation/camera/CameraInput.h"

#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"

CONTENT(CameraInput, WorldCamera)

Ray CameraInput::GetTouchRay() const { return GetTouchRay(Pointer::current().position()); }
Ray CameraInput::GetTouchRay(Vec2 screenPosition) const { return WorldCamera->ray(screenPosition); }
