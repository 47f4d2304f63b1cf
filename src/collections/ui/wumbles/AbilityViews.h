#pragma once
#include "abilities/api/BaseAbility.h"
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class AddressableImage;
class MetaWumbleInstance;
class ParticleSystem;
class PooledItems;
class UILocLabelTextMesh;

// Lets a text light up in a colour for a moment.
class TextPulse {
public:
    void Play(Living& owner, UILocLabelTextMesh& text, Color lit);
    void Finish() { _motion.finish(); }

private:
    Motion _motion;
};

// An ability of a Wumble as a row (widget collections/wumbles/AbilityRow): its value, or the level that unlocks it.
class MagicWumbleAbilityUI : public Component {
public:
    // With the level of the Wumble, from 1. It shows the next value too, if there is one to be had.
    void SetupAbility(const UnlockableAbility& ability, int wumbleLevel, const MetaWumbleInstance& wumble);
    // With levels of the holder, from 0: the one whose value is shown, and the one that the row stands for.
    void SetupValue(int level, int actualLevel, bool isUpgraded);
    void SetupUpgradedValue(int level);

    void OnHit();       // of the treat
    void OnUpgraded();  // its padlock breaks, if this level unlocks it

    void SetTapCallback(bool allowTapping) { _allowTapping = allowTapping; }
    void OnAbilityTapped();

protected:
    Color upgradedValueColor;
    Ref<AddressableImage> abilityImage;
    Ref<UILocLabelTextMesh> abilityDisplayName, abilityStateDisplayName, unlockLevel, valueModifierText;
    Ref<SceneObject> lockedOverlayGroup, lockedFilter;
    Ref<Animator> padLock;
    Ref<ParticleSystem> unlockParticle;

private:
    bool HasLock() const { return _ability.UnlockLevel > 1; }

    UnlockableAbility _ability;
    int _level = 0;
    bool _allowTapping = false;
    TextPulse _pulse;
};

// An ability as an icon that opens its info popup (widget collections/wumbles/AbilityIcon).
class MagicWumbleMiniAbilityUI : public Component {
public:
    static void ShowAll(PooledItems& icons, const MetaWumbleInstance& wumble);
    void OnAbilityTapped();

protected:
    Ref<AddressableImage> abilityImage;

private:
    UnlockableAbility _ability;
    int _level = 0;
};
