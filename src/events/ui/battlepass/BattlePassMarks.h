#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Image;
class Label;
struct BattlePassThemeSettings;

// A tier's badge, with its number. Until the tier is reached, the badge is golden for premium players, and in the
// season's style for others.
class BattlePassTierBadge : public Component {
public:
    void SetNumber(int tier);  // tier 0 shows an icon instead of a number
    void SetLook(const BattlePassThemeSettings& theme, bool isReached, bool hasPremium);

protected:
    Ref<AddressableImage> tierBgImage;
    Ref<Label> numberLabel;
    Ref<SceneObject> freeIcon;
    std::string unlockedTierBgIcon, premiumTierIcon;
    std::string greenFontMaterial, goldFontMaterial, pinkFontMaterial;
};

// The padlock on premium rewards.
class BattlePassLock : public Component {
public:
    void SetLocked(bool isLocked);  // shows or hides the padlock without an animation
    void BurstOpen();

protected:
    Timing _bursting{0.4};
    float _growth = 1.2f, _turn = 35;  // how much the padlock grows and turns (in degrees) while it fades out

private:
    void Pose(float share);

    Motion _motion;
};

// Half of the progress line between two tiers in the list. It fills from the top.
class BattlePassTrack : public Component {
public:
    void Fill(float share);

protected:
    Ref<Image> _fill;
};
