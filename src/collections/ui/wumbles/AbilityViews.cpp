#include "collections/ui/wumbles/AbilityViews.h"

#include <algorithm>

#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/MetaWumbleInstance.h"
#include "core/text/ColorString.h"
#include "engine/animation/animator.h"
#include "engine/canvas/label.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/AddressableImage.h"

CONTENT(MagicWumbleAbilityUI, upgradedValueColor, abilityImage, abilityDisplayName, abilityStateDisplayName,
        unlockLevel, valueModifierText, lockedOverlayGroup, lockedFilter, padLock, unlockParticle,
        ACTION(OnAbilityTapped))
CONTENT(MagicWumbleMiniAbilityUI, abilityImage, ACTION(OnAbilityTapped))

static constexpr Punch PadlockPunch{.by = {0.4f, 0.4f, 0.4f}, .seconds = 0.2, .rounds = 2};
static constexpr Shake PadlockShake{.strength = {8, 8, 0}, .seconds = 0.2};

static void ShowInfoOn(const UnlockableAbility& entry, int wumbleLevel) {
    const BaseAbility& ability = *entry.Ability;
    publish(UIShowAbilityInfoPopupEvent{ability.Title, ability.Description, entry.AbilityPreviewURL,
                                        ability.ValueMeaning,
                                        ability.GetScalableDisplayValue(std::max(entry.UnlockLevel, wumbleLevel))});
}

void TextColorPulse::Play(LivingObject& owner, UILocLabelTextMesh& text, Color lit) {
    Finish();  // otherwise the highlight colour would be mistaken for the text's own
    const Ref<Label> label = &text.TextMesh();
    const Color own = label->color();
    label->setColor(lit);
    _motion = tween(owner, {.seconds = 0.2, .delay = 0.2}, lit, own, [label](Color color) { label->setColor(color); });
}

void MagicWumbleAbilityUI::SetupAbility(const UnlockableAbility& ability, int wumbleLevel,
                                        const MetaWumbleInstance& wumble) {
    _ability = ability;
    _pulse.Finish();
    const bool isUnlocked = ability.UnlockLevel < wumbleLevel;
    lockedOverlayGroup->setActive(false);  // switching the group off and on again resets a broken padlock
    lockedOverlayGroup->setActive(!isUnlocked && HasLock());
    lockedFilter->setActive(true);
    unlockLevel->object().setActive(true);
    abilityImage->SetSprite(ability.Ability->Icon);
    abilityDisplayName->Set(ability.Ability->Title);
    abilityStateDisplayName->Set(ability.Ability->ValueTitle);
    unlockLevel->Set({LocID("Level_Short"), {std::to_string(ability.UnlockLevel + 1)}});

    const int shownLevel = std::max(ability.UnlockLevel, wumble.Level());
    if (isUnlocked && wumble.IsOwned() && !wumble.IsMaxLevel())
        SetupUpgradedValue(shownLevel);
    else
        SetupValue(shownLevel, wumble.Level(), false);
}

void MagicWumbleAbilityUI::SetupValue(int level, int actualLevel, bool isUpgraded) {
    _level = actualLevel;
    const std::string value = _ability.Ability->GetScalableDisplayValue(level);
    valueModifierText->SetTextDirectly(isUpgraded ? ColorString(value, upgradedValueColor) : value);
}

void MagicWumbleAbilityUI::SetupUpgradedValue(int level) {
    _level = level;
    const BaseAbility& ability = *_ability.Ability;
    valueModifierText->SetTextDirectly(ability.GetScalableDisplayValue(level) + " <sprite name=right_arrow> " +
                                       ColorString(ability.GetScalableDisplayValue(level + 1), upgradedValueColor));
}

void MagicWumbleAbilityUI::OnHit() {
    if (_level + 1 == _ability.UnlockLevel) {
        punchScale(*this, *padLock->object().parent(), PadlockPunch);
        shakePosition(*this, *padLock->object().parent(), PadlockShake);
        _pulse.Play(*this, *unlockLevel, upgradedValueColor);
    } else if (_level >= _ability.UnlockLevel || !HasLock()) {
        _pulse.Play(*this, *valueModifierText, upgradedValueColor);
    }
}

void MagicWumbleAbilityUI::OnUpgraded() {
    if (_level != _ability.UnlockLevel || !HasLock()) return;
    lockedOverlayGroup->setActive(true);  // so that the player sees the padlock break
    lockedFilter->setActive(false);
    unlockLevel->object().setActive(false);
    unlockParticle->play();
    padLock->setTrigger("Break");
}

void MagicWumbleAbilityUI::OnAbilityTapped() {
    if (_allowTapping) ShowInfoOn(_ability, _level);
}

void MagicWumbleMiniAbilityUI::ShowAll(PooledItems& icons, const MetaWumbleInstance& wumble) {
    icons.Fill(wumble.Data.Abilities, [&](MagicWumbleMiniAbilityUI& icon, const UnlockableAbility& ability) {
        icon._ability = ability;
        icon._level = wumble.Level();
        icon.abilityImage->SetSprite(ability.Ability->Icon);
    });
}

void MagicWumbleMiniAbilityUI::OnAbilityTapped() { ShowInfoOn(_ability, _level); }
