#pragma once
#include <utility>

#include "presentation/camera/CameraController.h"

// Keeps the world's camera switched off for as long as this object exists. Use it while a screen hides the world.
class [[nodiscard]] WorldCover {
public:
    WorldCover() = default;  // covers nothing
    explicit WorldCover(CameraController& camera) : _camera(&camera) { camera.DeactivateCamera(); }
    WorldCover(WorldCover&& other) noexcept : _camera(std::exchange(other._camera, nullptr)) {}
    WorldCover& operator=(WorldCover other) noexcept {
        std::swap(_camera, other._camera);
        return *this;
    }
    ~WorldCover() {
        if (_camera) _camera->ActivateCamera();
    }

private:
    Ref<CameraController> _camera;
};
