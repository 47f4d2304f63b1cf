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
class TextColorPulse {
public:
    void Play(LivingObject& owner, UILocLabelTextMesh& text, Color lit);
    void Finish() { _motion.finish(); }

private:
    Motion _motion;
};

// An ability of a Wumble as a row (widget collections/wumbles/AbilityRow): its value, or the level that unlocks it.
class MagicWumbleAbilityUI : public Component {
public:
    // `wumbleLevel` counts from 1. An unlocked ability also shows its value at the next level, if there is one.
    void SetupAbility(const UnlockableAbility& ability, int wumbleLevel, const MetaWumbleInstance& wumble);
    // Shows the value at `level`. `actualLevel` is the Wumble's own and decides about the padlock. Both count from 0.
    void SetupValue(int level, int actualLevel, bool isUpgraded);
    void SetupUpgradedValue(int level);

    void OnHit();       // called at each hit in the upgrade popup: lights up what the new level changes
    void OnUpgraded();  // breaks the padlock, if the new level unlocks the ability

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
    TextColorPulse _pulse;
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
