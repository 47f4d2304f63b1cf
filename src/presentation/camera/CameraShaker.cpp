#include "presentation/camera/CameraShaker.h"

#include <algorithm>

#include "engine/scene/template.h"
#include "engine/world/world_view.h"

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
