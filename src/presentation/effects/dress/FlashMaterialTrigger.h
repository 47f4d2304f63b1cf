#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class ModelView;
struct HitableTweenData;

// Makes models wobble and flash white when they are hit. The flash has a cooldown.
class FlashMaterialTrigger : public Component {
public:
    void TriggerFlash(const HitableTweenData& data);

protected:
    void OnDisable() override;

    std::vector<Ref<ModelView>> allFlashRenders;

private:
    void SetFlash(float strength);
    void JiggleModel(const HitableTweenData& data);
    void SetWobble(float value);

    Motion _glow, _tween;
    double _nextGlow = 0;
    std::string _wobble;  // the clip that _tween animates
};
