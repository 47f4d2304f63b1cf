#pragma once
#include "engine/scene/scene.h"

class FillBar;
class Image;
class ParticleSystem;
class TweenAnimator;
class UILocLabelTextMesh;

// Shows how near a card or Wumble is to its next level, in copies (widget rewards/CopiesBar).
class CopiesBar : public Component {
public:
    void SetIcon(const std::string& sprite);  // the icon of one copy
    void ShowAmount(int current, int max, bool tweenBar = false);
    // Shows an arrow in place of the icon once the bar is full and the copies suffice. The arrow pulses when the
    // currency suffices too.
    void ShowReadiness(bool hasEnoughCopies, bool hasEnoughCurrency);
    void Celebrate();  // call this when the bar has just become full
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
