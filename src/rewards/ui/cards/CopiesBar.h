#pragma once
#include "engine/scene/scene.h"

class FillBar;
class Image;
class ParticleSystem;
class TweenAnimator;
class UILocLabelTextMesh;

// How near a card or Wumble is to its next level, in copies (widget rewards/CopiesBar).
class CopiesBar : public Component {
public:
    void SetIcon(const std::string& sprite);  // of one copy
    void ShowAmount(int current, int max, bool tweenBar = false);
    // With enough copies an arrow takes the icon's place, once the amount shown has got there, and pulses when the rest
    // can be paid too.
    void ShowReadiness(bool hasEnoughCopies, bool hasEnoughCurrency);
    void Celebrate();  // it has just become full
    void Calm();

protected:
    Ref<FillBar> cardUpgradeProgressImage;
    Ref<UILocLabelTextMesh> cardUpgradeProgressText;
    Ref<Image> barFill, normalCardIcon;
    Ref<TweenAnimator> upgradeCardIcon;
    Ref<ParticleSystem> upgradeableParticle;
    std::string collectingFill, enoughFill;

private:
    bool _isFull = false;
};
