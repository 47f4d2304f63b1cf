#pragma once
#include "engine/scene/scene.h"
#include "presentation/input/ICameraInputProvider.h"

class WorldView;

// Turns points of the screen into rays through the world.
class CameraInput : public Component, public ICameraInputProvider {
public:
    Ray GetTouchRay() const override;
    Ray GetTouchRay(Vec2 screenPosition) const override;

protected:
    Ref<WorldView> WorldCamera;
};
