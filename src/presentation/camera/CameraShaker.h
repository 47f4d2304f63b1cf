#pragma once
#include "engine/base/task.h"
#include "engine/scene/scene.h"
#include "presentation/camera/CameraShakeSettings.h"

class WorldView;

// Shakes the world's camera. Shakes that are asked for while one lasts add up.
class CameraShaker : public Component {
protected:
    void Awake() override;
    Ref<WorldView> WorldCamera;
    Asset<CameraShakeSettings> DefaultCameraShake;
    std::vector<CameraShakeOverride> CameraShakeOverrides;
    Ref<SceneObject> _uiPanelTransform;  // moves the other way

private:
    void ShakeCamera(const CameraShakeEvent& message);
    Task<> Shake();
    void SetShakeCameraOffset(Vec3 offset);

    float _maxTranslationalShake = 0, _translationalShakeFrequency = 0, _shakeTraumaReduceRate = 0;
    float _currentShakeTrauma = 0;
    Task<> _shake;
};
