#include "engine/animation/motions.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "presentation/audio/OneShotSoundPlayer.h"
#include "rewards/api/RewardScreenPieces.h"

namespace {
// The reward screen step that celebrates the removal of ads: a film icon disappears, a badge appears, and the step
// waits for a tap.
class AdsRemovedRewardUI : public Component, public IRewardScreenStep {
public:
    Task<> Play(std::shared_ptr<const RewardResults>) override { return PlayAdRemoveUI(); }
    Task<> PlayAdRemoveUI();
    void UI_Tapped() { _tapped = true; }

protected:
    Ref<SceneObject> adGroup, removedAdGroup;
    Ref<CanvasGroup> tapGroup;
    SoundId knockSound, badgeSound;

private:
    static constexpr float FullScale = 3;
    Motion Scale(SceneObject& group, float from, float to, Ease ease);

    bool _tapped = false;
};

Motion AdsRemovedRewardUI::Scale(SceneObject& group, float from, float to, Ease ease) {
    return tween(*this, {0.3, ease}, from, to, [&group](float scale) { group.setLocalScale({scale, scale, scale}); });
}

Task<> AdsRemovedRewardUI::PlayAdRemoveUI() {
    tapGroup->object().setActive(false);
    removedAdGroup->setLocalScale({});
    adGroup->setLocalScale({FullScale, FullScale, FullScale});
    co_await seconds(1);
    OneShotSoundPlayer{object()}.Play(knockSound);
    co_await endOf(Scale(*adGroup, FullScale, 0, Ease::OutQuad));
    OneShotSoundPlayer{object()}.Play(badgeSound);
    co_await endOf(Scale(*removedAdGroup, 0, FullScale, Ease::OutBack));

    tapGroup->setAlpha(0);
    tapGroup->object().setActive(true);
    tween(*this, {0.2}, 0.f, 1.f, [this](float alpha) { tapGroup->setAlpha(alpha); });
    _tapped = false;
    co_await until([this] { return _tapped; });
}
}  // namespace

CONTENT(AdsRemovedRewardUI, adGroup, removedAdGroup, tapGroup, knockSound, badgeSound, ACTION(UI_Tapped))
