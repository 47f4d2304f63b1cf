#pragma once
#include "engine/scene/scene.h"
#include "presentation/input/ICameraInputProvider.h"

class WorldView;

// Converts screen positions to rays into the world.
class CameraInput : public Component, public ICameraInputProvider {
public:
    Ray GetTouchRay() const override;
    Ray GetTouchRay(Vec2 screenPosition) const override;

protected:
    Ref<WorldView> WorldCamera;
};
