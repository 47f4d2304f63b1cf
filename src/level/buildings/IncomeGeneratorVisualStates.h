#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/layout/StateLook.h"

class DynamicMonoManager;
class IncomeGeneratorBoostEffect;
struct ResourceVisualInfo;

// A component of a building's model. It shows the parts that belong to the building's state, and the sweets that the
// building makes.
class IncomeGeneratorVisualStates : public Component {
public:
    void SetVisualState(IncomeGeneratorStates state, bool playTransition, GridVector idPos);
    void SetJubble(const ResourceVisualInfo& sweets);
    Vec3 GetJubblePosition() const;  // Returns the place of the displayed sweet.

protected:
    std::vector<StateLook<IncomeGeneratorStates>> VisualStates;
    // The parents of the displayed sweet, and of the box on the conveyor.
    Ref<SceneObject> resourceAdvertiserParentObj, resourceCollectorParentObj;
    Ref<IncomeGeneratorBoostEffect> incomeGeneratorBoostEffect;

private:
    Ref<DynamicMonoManager> _advertiserJubble, _collectorJubble;
};
