#pragma once
#include "core/types/GridVector.h"
#include "engine/scene/scene.h"
#include "level/api/IncomeGeneratorMessages.h"

class DynamicMonoManager;
class IncomeGeneratorBoostEffect;
class ParticleTrigger;
struct ResourceVisualInfo;

// On the look of a building: which of its parts are seen in which state, and where the sweets stand that it makes.
class IncomeGeneratorVisualStates : public Component {
public:
    void SetVisualState(IncomeGeneratorStates state, bool playTransition, GridVector idPos);
    void SetJubble(const ResourceVisualInfo& sweets);
    Vec3 GetJubblePosition() const;  // of the one on show

    struct VisualState {
        std::vector<IncomeGeneratorStates> State;
        std::vector<Ref<SceneObject>> Visual;
        Ref<class ParticleTrigger> ParticleTrigger;  // played when one of the states begins before the player's eyes
        FIELDS(State, Visual, ParticleTrigger)
    };

protected:
    std::vector<VisualState> VisualStates;
    Ref<SceneObject> resourceAdvertiserParentObj, resourceCollectorParentObj;  // for the one on show, and for the box
    Ref<IncomeGeneratorBoostEffect> incomeGeneratorBoostEffect;

private:
    Ref<DynamicMonoManager> _advertiserJubble, _collectorJubble;
};
