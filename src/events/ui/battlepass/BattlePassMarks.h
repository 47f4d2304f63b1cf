#pragma once
#include "engine/animation/tween.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Image;
class Label;
struct BattlePassThemeSettings;

// The hexagon with a tier's number. Before the tier is reached, it is golden with premium, else in the season's look.
class BattlePassTierBadge : public Component {
public:
    void SetNumber(int tier);  // tier 0 has a mark instead
    void SetLook(const BattlePassThemeSettings& theme, bool isReached, bool hasPremium);

protected:
    Ref<AddressableImage> tierBgImage;
    Ref<Label> numberLabel;
    Ref<SceneObject> freeIcon;
    std::string unlockedTierBgIcon, premiumTierIcon;
    std::string greenFontMaterial, goldFontMaterial, pinkFontMaterial;
};

// The padlock on rewards that only premium gives.
class BattlePassLock : public Component {
public:
    void SetLocked(bool isLocked);  // without an animation
    void BurstOpen();

protected:
    Timing _bursting{0.4};
    float _growth = 1.2f, _turn = 35;  // how far the padlock grows and turns until it has faded

private:
    void Pose(float share);

    Motion _motion;
};

// One half of the line between two tiers of the list. It fills from the top.
class BattlePassTrack : public Component {
public:
    void Fill(float share);

protected:
    Ref<Image> _fill;
};
