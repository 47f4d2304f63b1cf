#include <utility>

#include "engine/animation/tween.h"
#include "engine/canvas/group.h"
#include "engine/data/content.h"
#include "presentation/input/InputService.h"

namespace {
// Dims part of a level's UI while the player can only watch, so that nothing in it looks pressable.
class FaintWhileHeldUp : public Component {
protected:
    void Awake() override {
        _group = object().get<CanvasGroup>() ? object().get<CanvasGroup>() : &object().add<CanvasGroup>();
    }
    void Update() override {
        const bool isHeldUp = *TempBlockInput::Count > 0;
        if (std::exchange(_isFaint, isHeldUp) == isHeldUp) return;
        _fade.stop();
        _fade = tween(*this, {0.15}, _group->alpha(), isHeldUp ? 0.4f : 1.f,
                      [this](float alpha) { _group->setAlpha(alpha); });
    }

private:
    Ref<CanvasGroup> _group;
    Motion _fade;
    bool _isFaint = false;
};
}  // namespace

CONTENT(FaintWhileHeldUp)
