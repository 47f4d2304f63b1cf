#include "events/ui/battlepass/BattlePassMarks.h"

#include "engine/base/need.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "events/battlepass/BattlePassThemeSettings.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(BattlePassTierBadge, tierBgImage, numberLabel, freeIcon, unlockedTierBgIcon, premiumTierIcon, greenFontMaterial,
        goldFontMaterial, pinkFontMaterial)
CONTENT(BattlePassLock, _bursting, _growth, _turn)
CONTENT(BattlePassTrack, _fill)

void BattlePassTierBadge::SetNumber(int tier) {
    freeIcon->setActive(tier == 0);
    numberLabel->setText(tier == 0 ? "" : std::to_string(tier));
}

void BattlePassTierBadge::SetLook(const BattlePassThemeSettings& theme, bool isReached, bool hasPremium) {
    tierBgImage->SetSprite(isReached ? unlockedTierBgIcon : hasPremium ? premiumTierIcon : theme.DefaultTierIcon);
    numberLabel->setMaterial(isReached ? greenFontMaterial : hasPremium ? goldFontMaterial : pinkFontMaterial);
}

void BattlePassLock::SetLocked(bool isLocked) {
    _motion.stop();
    Pose(0);
    object().setActive(isLocked);
}

void BattlePassLock::BurstOpen() {
    _motion.stop();
    _motion = tween(*this, _bursting, 0.f, 1.f, [this](float share) { Pose(share); });
    _motion.then([this] { SetLocked(false); });
}

void BattlePassLock::Pose(float share) {
    const float scale = 1 + _growth * share;
    object().setLocalScale({scale, scale, 1});
    object().setLocalRotation(Quat::fromEuler({0, 0, -_turn * share}));
    need(object().get<Image>()).setAlpha(1 - share * share);
}

void BattlePassTrack::Fill(float share) { _fill->setAmount(clamp(share, 0.f, 1.f)); }
