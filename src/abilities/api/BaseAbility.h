#pragma once
#include "abilities/api/AbilityTriggers.h"
#include "core/config/IdentifiedAsset.h"
#include "core/config/SerializedType.h"
#include "core/text/DurationText.h"
#include "core/text/LocID.h"
#include "core/util/Flags.h"

// The steps in which an ability can be shown. Files list them like "Flyout | Haptics".
ENUM(VisualisationTypes, None = 0, Flyout = 1, Animation = 2, Activation = 4, ParticleEffects = 8, Haptics = 16,
     All = -1)
FLAGS(VisualisationTypes)

// An ability that collected Wumbles have in a level. Each kind of ability is a class of its own. The abilities of a
// Wumble stand in its Parts.json. What an ability remembers is in the save, not in this asset.
struct BaseAbility : IdentifiedAsset {
    LocID Title, Description;
    LocID ValueTitle;    // the caption of GetScalableDisplayValue
    LocID ValueMeaning;  // explains the displayed value, which replaces [0] in this text; may be empty
    // How the value is written if it is a duration.
    TimeFormatOptions ScaledStatDisplayFormat = TimeFormatOptions::None;
    std::string Icon;
    std::vector<EventAutomaticTriggerGenerator> AutomaticTriggers;
    PrerequisiteSet Prerequisites;
    SerializedType Processor;           // a BaseAbilityProcessor
    SerializedType PersistentListener;  // an AbilityPersistentListener, or none
    VisualisationTypes SupportedVisualisationMethods = VisualisationTypes::All;
    // If this contains Animation, the ability's cast is shown even during its cooldown.
    VisualisationTypes ForceVisualisations = VisualisationTypes::None;

    // Returns the ability's strength as players read it. `level` is the Wumble's level, from 0.
    virtual std::string GetScalableDisplayValue(int level) const = 0;
};

// An ability in a Wumble's list.
struct UnlockableAbility {
    Asset<BaseAbility> Ability;
    int UnlockLevel = 0;  // the Wumble's level that unlocks the ability, from 0
    std::string AbilityPreviewURL;
    FIELDS(Ability, UnlockLevel, AbilityPreviewURL)
};
