#include <cstdint>

#include "engine/animation/animator.h"
#include "presentation/effects/animators/AnimatorPfxRestrictions.h"
#include "presentation/effects/animators/AnimatorPfxSource.h"
#include "presentation/effects/animators/TimedStateBehaviour.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
// Plays particle effects at set times in an animator state. To use it, add this to the state in the animator's file:
//     "behaviours": [{"type": "AnimatorPfxTriggerBehaviour", "_source": ["animators/MergeEffects"]}]
class AnimatorPfxTriggerBehaviour : public TimedStateBehaviour {
protected:
    void Reach(Animator& animator, float moment) override;
    void Reset() override;

    std::vector<Asset<AnimatorPfxSource>> _source;

private:
    std::vector<uint32_t> _triggers;  // for each source, a bit mask of the entries that have been triggered
};
}  // namespace

CONTENT(AnimatorPfxTriggerBehaviour, _source)

static void play(const AnimatorPfxEntry& entry, SceneObject& object) {
    SceneObject* parent = entry.ParentToAnimator ? &object : nullptr;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(entry.Prefab, object.scope(), parent,
                                                 parent ? entry.Offset : object.position() + entry.Offset,
                                                 Quat::fromEuler(entry.Rotation)));
}

void AnimatorPfxTriggerBehaviour::Reset() { _triggers.assign(_source.size(), 0); }

void AnimatorPfxTriggerBehaviour::Reach(Animator& animator, float moment) {
    for (size_t i = _triggers.size(); i-- > 0;) {
        const AnimatorPfxSource* source = _source[i].get();
        if (!source) continue;
        for (size_t j = 0; j < source->Entries.size(); ++j) {
            const AnimatorPfxEntry& entry = source->Entries[j];
            const uint32_t bit = 1u << j;
            if (_triggers[i] & bit || entry.NormalisedTime > moment) continue;
            _triggers[i] |= bit;
            if (!AnimatorPfxRestrictions::IsRestricted(animator)) play(entry, animator.object());
        }
    }
}
