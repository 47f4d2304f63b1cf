#include "abilities/kinds/wave/SodaWaveVisualsObject.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_copies.h"
#include "presentation/effects/AmbientComponents.h"

CONTENT(SodaWaveVisualsObject, _animators, _startAnimationTriggerParameter, _stopAnimationTriggerParameter,
        _animationTimeoutDuration, _front, _length, _wavefrontController, _shore, _flood, _displayShapeRenderers,
        _shapePropertyName, _obstacleRenderer)

void SodaWaveVisualsObject::RandomiseShapeSettings(float shapeValue) {
    for (const Ref<ModelView>& model : _displayShapeRenderers) model->setShape(_shapePropertyName, shapeValue);
}

float SodaWaveVisualsObject::WavefrontProgression() const {
    return clamp(_wavefrontController->CurrentFillLine(), 0.f, 1.f);
}

Task<> SodaWaveVisualsObject::PlayAnimationAsync() {
    _isComplete = false;
    SetAnimationState(true);
    WaitForSeconds limit(_animationTimeoutDuration);
    co_await until([&] { return _isComplete || limit.over(); });
    SetAnimationState(false);
}

void SodaWaveVisualsObject::SetAnimationState(bool play) {
    for (const Ref<Animator>& animator : _animators)
        animator->setTrigger(NameHash(play ? _startAnimationTriggerParameter : _stopAnimationTriggerParameter));
}

void SodaWaveVisualsObject::TestPlayAnimation() {
    RandomiseShapeSettings(10);
    SetAnimationState(true);
}

void SodaWaveVisualsObject::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (event.name == "MarkAnimationComplete") MarkAnimationComplete();
}

void SodaWaveVisualsObject::LateUpdate() {
    const float rolled = _front->localPosition().z, drained = _shore->localPosition().z;
    SetFillLine(rolled / _length);
    _flood->setLocalPosition({0, 0, drained});
    _flood->setLocalScale({1, 1, std::max(rolled - drained, 0.01f)});
    // Undo the object's scale, so that the crest keeps its shape however long the wave is.
    _wavefrontController->object().parent()->setLocalScale({1, 1, 1 / object().localScale().z});
    PlaceRings();
}

// Draws a ring of foam around each obstacle in the soda. The rings grow as the front of the wave passes, pulsate, and
// shrink as its rear passes.
void SodaWaveVisualsObject::PlaceRings() {
    const float front = _front->position().z, shore = _shore->position().z;
    const float height = _obstacleRenderer->object().position().y;
    _obstacleRenderer->clear();
    for (const auto& [centre, radius] : _obstacles) {
        const float behind = front - centre.z, dry = std::max(shore - centre.z, 0.f);
        if (behind <= 0 || dry >= 1) continue;
        const float size =
            radius * std::min(behind, 1.f) * (1 - dry) * (1 + 0.06f * std::sin(3 * behind + 2 * centre.x));
        _obstacleRenderer->add(Matrix::of({centre.x, height, centre.z}, {}, {size, 1, size}));
    }
}

void SodaWaveVisualsObject::SetFillLine(float share) {
    _wavefrontController->object().get<ModelView>()->setShape("_FillLine", share);
}

void SodaWaveVisualsObject::OnDisable() {
    MarkAnimationComplete();
    _obstacles.clear();
    if (_obstacleRenderer) _obstacleRenderer->clear();
    if (_wavefrontController) SetFillLine(0);
}
