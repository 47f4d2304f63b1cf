#pragma once
#include "engine/scene/scene.h"

class FillBar;
class Image;
class ParticleSystem;
class TweenAnimator;
class UILocLabelTextMesh;

// A progress bar for the copies that a card or Wumble needs for its next level (widget rewards/CopiesBar).
class CopiesBar : public Component {
public:
    void SetIcon(const std::string& sprite);  // the icon of one copy
    void ShowAmount(int current, int max, bool tweenBar = false);
    // Replaces the icon with an arrow if the bar is full and there are enough copies. The arrow pulses if there is
    // enough currency too.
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
