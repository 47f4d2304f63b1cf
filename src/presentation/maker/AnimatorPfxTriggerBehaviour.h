#pragma once
#include <cstdint>

#include "presentation/effects/animators/AnimatorPfxSource.h"
#include "presentation/effects/animators/StateMoments.h"

// Plays particle effects while an animator is in a state. In the state of an animator's file:
//     "behaviours": [{"type": "AnimatorPfxTriggerBehaviour", "_source": ["animators/MergeEffects"]}]
class AnimatorPfxTriggerBehaviour : public StateMoments {
protected:
    void Reach(Animator& animator, float moment) override;
    void Reset() override;

    std::vector<Asset<AnimatorPfxSource>> _source;

private:
    std::vector<uint32_t> _triggers;  // for each source, a bit for each entry that has had its turn
};
