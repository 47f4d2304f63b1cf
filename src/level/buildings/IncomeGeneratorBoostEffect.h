#pragma once
#include "core/types/GridVector.h"
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"

class ModelView;
class ParticleSystem;
struct BoosterAllowEffectsEvent;

// Makes a building's model flash to show that its income is boosted.
class IncomeGeneratorBoostEffect : public Component {
public:
    void SetIncomeGeneratorState(IncomeGeneratorStates state, GridVector idPos);

protected:
    void Awake() override;
    void OnDisable() override;

    // the models that flash in the building's manual and automated states
    std::vector<Ref<ModelView>> meshRenderersManual, meshRenderersAutomated;
    Ref<ParticleSystem> boostPfx;
    float strength = 0.55f;  // peak intensity of the white flash, from 0 to 1
    Timing pulse{0.25, Ease::InOutSine, 0, 6, true};

private:
    void PlayEffect(const BoosterAllowEffectsEvent& boost);
    void ResetShaders();

    IncomeGeneratorStates _state = IncomeGeneratorStates::Locked;
    GridVector _idPos;
    Motion _glow;
};
