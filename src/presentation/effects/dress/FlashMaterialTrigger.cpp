#include "presentation/effects/dress/FlashMaterialTrigger.h"

#include <cmath>

#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "presentation/effects/dress/HitableTweenData.h"

CONTENT(FlashMaterialTrigger, allFlashRenders)

static constexpr double glowSeconds = 0.4;

void FlashMaterialTrigger::TriggerFlash(const HitableTweenData& data) {
    JiggleModel(data);
    const double now = Game::current().time();
    if (now < _nextGlow) return;
    _nextGlow = now + data.FlashPause;
    _glow.stop();
    _glow = tween(*this, {glowSeconds, Ease::OutQuad}, data.Strength, 0.f, [this](float glow) { SetFlash(glow); });
}

void FlashMaterialTrigger::SetFlash(float strength) {
    for (const Ref<ModelView>& model : allFlashRenders) {
        if (model) model->setFlash(strength);
    }
}

void FlashMaterialTrigger::JiggleModel(const HitableTweenData& data) {
    // A weak wobble may swing fewer times, or not at all if it is too small to see.
    int rounds = 0;
    for (float size = std::abs(data.WobbleEndValue); rounds < 2 * data.WobbleLoops && size >= 0.01f; size *= 0.8f)
        ++rounds;
    if (!rounds || !ModelView::hasShape(data.WobbleDeformString)) return;
    _tween.stop();
    SetWobble(0);
    _wobble = data.WobbleDeformString;
    const Timing timing{data.WobbleDuration, Ease::InOutQuad, 0, rounds, true};
    _tween = tween(*this, timing, 0.f, data.WobbleEndValue, [this](float value) { SetWobble(value); });
    _tween.then([this] { SetWobble(0); });
}

void FlashMaterialTrigger::SetWobble(float value) {
    for (const Ref<ModelView>& model : allFlashRenders) {
        if (model && !_wobble.empty()) model->setShape(_wobble, value);
    }
}

void FlashMaterialTrigger::OnDisable() {
    _glow.stop();
    _nextGlow = 0;
    _tween.stop();
    SetFlash(0);
    SetWobble(0);
}
