#include <algorithm>

#include "engine/base/task.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "presentation/camera/CameraShakeSettings.h"

namespace {
// Shakes the world camera. Overlapping shakes add up.
class CameraShaker : public Component {
protected:
    void Awake() override;
    Ref<WorldView> WorldCamera;
    Asset<CameraShakeSettings> DefaultCameraShake;
    std::vector<CameraShakeOverride> CameraShakeOverrides;
    Ref<SceneObject> _uiPanelTransform;  // a UI element that moves in the opposite direction

private:
    void ShakeCamera(const CameraShakeEvent& message);
    Task<> Shake();
    void SetShakeCameraOffset(Vec3 offset);

    float _maxTranslationalShake = 0, _translationalShakeFrequency = 0, _shakeTraumaReduceRate = 0;
    float _currentShakeTrauma = 0;
    Task<> _shake;
};
}  // namespace

CONTENT(CameraShaker, WorldCamera, DefaultCameraShake, CameraShakeOverrides, _uiPanelTransform)

void CameraShaker::Awake() { on(&CameraShaker::ShakeCamera); }

void CameraShaker::ShakeCamera(const CameraShakeEvent& message) {
    CameraShakeSettings* profile = nullptr;
    if (message.OverrideCameraShakeType) profile = Get(CameraShakeOverrides, *message.OverrideCameraShakeType).get();
    if (!profile) profile = DefaultCameraShake.get();
    if (!profile) return;
    _maxTranslationalShake = profile->MaxTranslationalShake;
    _translationalShakeFrequency = profile->TranslationalShakeFrequency;
    _shakeTraumaReduceRate = profile->ShakeTraumaReduceRate;
    _currentShakeTrauma = clamp(_currentShakeTrauma + profile->ShakeStrength + message.AdditionalShakeAmount, 0.f, 1.f);
    if (!_shake.running()) _shake = Shake();
}

Task<> CameraShaker::Shake() {
    while (true) {
        co_await nextFrame();
        _currentShakeTrauma -= float(Game::current().frameTime()) * _shakeTraumaReduceRate;
        if (_currentShakeTrauma <= 0) break;
        const float strength = _currentShakeTrauma * _currentShakeTrauma * _currentShakeTrauma * _maxTranslationalShake;
        const float time = float(Game::current().time()) * _translationalShakeFrequency;
        SetShakeCameraOffset({strength * (2 * perlin(time, 1000) - 1), strength * (2 * perlin(time, 2000) - 1), 0});
    }
    _currentShakeTrauma = 0;
    SetShakeCameraOffset({});
    publish(CameraShakeEndedEvent());
}

void CameraShaker::SetShakeCameraOffset(Vec3 offset) {
    if (WorldCamera) WorldCamera->object().setLocalPosition(offset);
    if (_uiPanelTransform) _uiPanelTransform->setLocalPosition(-offset);
}
