#pragma once
#include "engine/canvas/image.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/tweening/TweenAnimator.h"

// A small icon that flies to a target.
class FlyOutUI : public Component {
public:
    Ref<Image> SpriteImage;
};

// A floating text, such as a collected amount. It is kept inside its parent's top and bottom edges, clear of the HUD.
// Its animation shows and hides it.
class FlyOutAmountUI : public Component {
public:
    Ref<UILocLabelTextMesh> AmountText;
    Ref<TweenAnimator> Animator;

protected:
    void LateUpdate() override;
};
