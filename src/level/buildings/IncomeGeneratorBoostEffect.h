#pragma once
#include "core/types/GridVector.h"
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"

class ModelView;
class ParticleSystem;
struct BoosterAllowEffectsEvent;

// A component of a building's model. It lets the model flash when a boost of the building's income is shown.
class IncomeGeneratorBoostEffect : public Component {
public:
    void SetIncomeGeneratorState(IncomeGeneratorStates state, GridVector idPos);

protected:
    void Awake() override;
    void OnDisable() override;

    std::vector<Ref<ModelView>> meshRenderersManual, meshRenderersAutomated;  // the models that flash in these states
    Ref<ParticleSystem> boostPfx;
    float strength = 0.55f;  // how white the models get
    Timing pulse{0.25, Ease::InOutSine, 0, 6, true};

private:
    void PlayEffect(const BoosterAllowEffectsEvent& boost);
    void ResetShaders();

    IncomeGeneratorStates _state = IncomeGeneratorStates::Locked;
    GridVector _idPos;
    Motion _glow;
};
