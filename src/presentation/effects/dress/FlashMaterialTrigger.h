#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class ModelView;
struct HitableTweenData;

// Makes models wobble when they are hit, and glow now and then. Afterwards they are as they were.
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
    std::string _wobble;  // the clip of the running tween
};
