#pragma once
#include "engine/canvas/image.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/tweening/TweenAnimator.h"

// A small icon on its way to a target.
class FlyOutUI : public Component {
public:
    Ref<Image> SpriteImage;
};

// An amount that rises where something was collected. It never leaves its parent's area at the top or bottom, where the
// HUD lies. Its animation shows and hides it.
class FlyOutAmountUI : public Component {
public:
    Ref<UILocLabelTextMesh> AmountText;
    Ref<TweenAnimator> Animator;

protected:
    void LateUpdate() override;
};
