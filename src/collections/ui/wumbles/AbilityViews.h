#pragma once
#include "abilities/api/BaseAbility.h"
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class AddressableImage;
class MetaWumbleInstance;
class ParticleSystem;
class PooledItems;
class UILocLabelTextMesh;

// Briefly highlights a text in a colour.
class TextColorPulse {
public:
    void Play(LivingObject& owner, UILocLabelTextMesh& text, Color lit);
    void Finish() { _motion.finish(); }

private:
    Motion _motion;
};

// Shows one of a Wumble's abilities: the value and, if the ability is locked, the level that unlocks it (widget
// collections/wumbles/AbilityRow).
class MagicWumbleAbilityUI : public Component {
public:
    // `wumbleLevel` counts from 1. An unlocked ability also shows its value at the next level, if there is one.
    void SetupAbility(const UnlockableAbility& ability, int wumbleLevel, const MetaWumbleInstance& wumble);
    // Shows the ability's value at `level`. `actualLevel` is the Wumble's own level, which determines how the padlock
    // reacts. Both count from 0.
    void SetupValue(int level, int actualLevel, bool isUpgraded);
    void SetupUpgradedValue(int level);

    void OnHit();       // called on each hit in the upgrade popup; highlights what the new level changes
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

// An ability's icon, which opens the info popup when tapped (widget collections/wumbles/AbilityIcon).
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
