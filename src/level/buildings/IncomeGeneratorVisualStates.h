#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/layout/StateLook.h"

class DynamicMonoManager;
class IncomeGeneratorBoostEffect;
struct ResourceVisualInfo;

// A component of a building's model. Shows the parts for the building's current state, and the sweets that it produces.
class IncomeGeneratorVisualStates : public Component {
public:
    void SetVisualState(IncomeGeneratorStates state, bool playTransition, GridVector idPos);
    void SetJubble(const ResourceVisualInfo& sweets);
    Vec3 GetJubblePosition() const;  // Returns the position of the displayed sweet.

protected:
    std::vector<StateLook<IncomeGeneratorStates>> VisualStates;
    // Parent objects of the displayed sweet and of the box on the conveyor.
    Ref<SceneObject> resourceAdvertiserParentObj, resourceCollectorParentObj;
    Ref<IncomeGeneratorBoostEffect> incomeGeneratorBoostEffect;

private:
    Ref<DynamicMonoManager> _advertiserJubble, _collectorJubble;
};
