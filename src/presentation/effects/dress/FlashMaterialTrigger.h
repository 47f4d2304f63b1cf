#pragma once
#include "engine/animation/tween.h"
#include "engine/base/task.h"
#include "engine/scene/scene.h"

class ModelView;
struct HitableTweenData;

// Makes models flash and wobble when they are hit. Afterwards, and when a new hit comes, they are as they were.
class FlashMaterialTrigger : public Component {
public:
    void TriggerFlash(const HitableTweenData& data);

protected:
    void OnDisable() override;

    std::vector<Ref<ModelView>> allFlashRenders;

private:
    Task<> Flash(float strength);
    void SetFlash(float strength);
    void JiggleModel(const HitableTweenData& data);
    void SetWobble(float value);

    Task<> _flash;
    Motion _tween;
    std::string _wobble;  // the clip of the running tween
};
