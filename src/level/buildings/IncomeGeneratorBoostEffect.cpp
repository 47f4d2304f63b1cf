#include "level/buildings/IncomeGeneratorBoostEffect.h"

#include "ads/api/IncomeBoostMessages.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"

CONTENT(IncomeGeneratorBoostEffect, meshRenderersManual, meshRenderersAutomated, boostPfx, strength, pulse)

static void light(const std::vector<Ref<ModelView>>& models, float share) {
    for (const Ref<ModelView>& model : models) {
        if (model) model->setFlash(share);
    }
}

void IncomeGeneratorBoostEffect::Awake() { on(&IncomeGeneratorBoostEffect::PlayEffect); }

void IncomeGeneratorBoostEffect::OnDisable() { ResetShaders(); }

void IncomeGeneratorBoostEffect::SetIncomeGeneratorState(IncomeGeneratorStates state, GridVector idPos) {
    _state = state;
    _idPos = idPos;
}

void IncomeGeneratorBoostEffect::PlayEffect(const BoosterAllowEffectsEvent& boost) {
    if (!running() || !boost.IsFor(_idPos) || _state < IncomeGeneratorStates::Active) return;
    ResetShaders();
    const auto* models = _state == IncomeGeneratorStates::Automated ? &meshRenderersAutomated : &meshRenderersManual;
    _glow = tween(*this, pulse, 0.f, strength, [models](float share) { light(*models, share); });
    _glow.then([this] { ResetShaders(); });
    if (boostPfx) boostPfx->play();
}

void IncomeGeneratorBoostEffect::ResetShaders() {
    _glow.stop();
    light(meshRenderersManual, 0);
    light(meshRenderersAutomated, 0);
}
