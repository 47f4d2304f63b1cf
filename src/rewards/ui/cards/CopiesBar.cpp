#include "rewards/ui/cards/CopiesBar.h"

#include "core/text/NumberText.h"
#include "engine/animation/motions.h"
#include "engine/canvas/image.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/tweening/TweenAnimator.h"
#include "ui/widgets/FillBar.h"

CONTENT(CopiesBar, cardUpgradeProgressImage, cardUpgradeProgressText, barFill, normalCardIcon, upgradeCardIcon,
        upgradeableParticle, collectingFill, enoughFill)

static constexpr Punch EnoughCopiesPunch{.by = {0.5f, 0.5f, 0.5f}, .seconds = 0.2};

void CopiesBar::SetIcon(const std::string& sprite) { normalCardIcon->setSprite(sprite); }

void CopiesBar::ShowAmount(int current, int max, bool tweenBar) {
    const float share = max > 0 ? float(current) / float(max) : 1;
    if (tweenBar)
        cardUpgradeProgressImage->FillTo(share);
    else
        cardUpgradeProgressImage->SetAmount(share);
    _isFull = share >= 1;
    barFill->setSprite(_isFull ? enoughFill : collectingFill);
    cardUpgradeProgressText->SetTextDirectly(ToNormalSeparatorString(current) + "/" + ToNormalSeparatorString(max));
}

void CopiesBar::ShowReadiness(bool hasEnoughCopies, bool hasEnoughCurrency) {
    const bool isReady = hasEnoughCopies && _isFull;
    upgradeCardIcon->object().setActive(isReady);
    normalCardIcon->object().setActive(!isReady);
    upgradeCardIcon->setEnabled(isReady && hasEnoughCurrency);  // while enabled, the arrow pulses whenever it is shown
}

void CopiesBar::Celebrate() {
    punchScale(*this, object(), EnoughCopiesPunch);
    upgradeableParticle->object().setActive(true);
    upgradeableParticle->play();
}

void CopiesBar::Calm() {
    upgradeableParticle->object().setActive(false);
    upgradeCardIcon->object().setLocalScale({1, 1, 1});
}
