#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/layout/StateLook.h"

class DynamicMonoManager;
class IncomeGeneratorBoostEffect;
struct ResourceVisualInfo;

// On the look of a building: which of its parts are seen in which state, and where the sweets stand that it makes.
class IncomeGeneratorVisualStates : public Component {
public:
    void SetVisualState(IncomeGeneratorStates state, bool playTransition, GridVector idPos);
    void SetJubble(const ResourceVisualInfo& sweets);
    Vec3 GetJubblePosition() const;  // of the one on show

protected:
    std::vector<StateLook<IncomeGeneratorStates>> VisualStates;
    Ref<SceneObject> resourceAdvertiserParentObj, resourceCollectorParentObj;  // for the one on show, and for the box
    Ref<IncomeGeneratorBoostEffect> incomeGeneratorBoostEffect;

private:
    Ref<DynamicMonoManager> _advertiserJubble, _collectorJubble;
};
