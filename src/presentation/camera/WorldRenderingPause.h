#pragma once
#include <utility>

#include "presentation/camera/CameraController.h"

// Disables the world camera for as long as this object exists. Use it while a screen hides the world.
class [[nodiscard]] WorldRenderingPause {
public:
    WorldRenderingPause() = default;  // pauses nothing
    explicit WorldRenderingPause(CameraController& camera) : _camera(&camera) { camera.DeactivateCamera(); }
    WorldRenderingPause(WorldRenderingPause&& other) noexcept : _camera(std::exchange(other._camera, nullptr)) {}
    WorldRenderingPause& operator=(WorldRenderingPause other) noexcept {
        std::swap(_camera, other._camera);
        return *this;
    }
    ~WorldRenderingPause() {
        if (_camera) _camera->ActivateCamera();
    }

private:
    Ref<CameraController> _camera;
};
