#pragma once
#include "abilities/api/AbilityTriggers.h"
#include "core/config/IdentifiedAsset.h"
#include "core/config/SerializedType.h"
#include "core/text/DurationText.h"
#include "core/text/LocID.h"
#include "core/util/Flags.h"

// Flags for the parts of an ability's presentation. In JSON: "Flyout | Haptics".
ENUM(VisualisationTypes, None = 0, Flyout = 1, Animation = 2, Activation = 4, ParticleEffects = 8, Haptics = 16,
     All = -1)
FLAGS(VisualisationTypes)

// An ability of a collected Wumble. Each kind of ability is a derived class. A Wumble's abilities are defined in its
// Parts.json. Their state is stored in the save, not in this asset.
struct BaseAbility : IdentifiedAsset {
    LocID Title, Description;
    LocID ValueTitle;    // the label for GetScalableDisplayValue()
    LocID ValueMeaning;  // explanation of the display value, with [0] as its placeholder; may be empty
    // How the display value is formatted if it is a duration.
    TimeFormatOptions ScaledStatDisplayFormat = TimeFormatOptions::None;
    std::string Icon;
    std::vector<EventAutomaticTriggerGenerator> AutomaticTriggers;
    PrerequisiteSet Prerequisites;
    SerializedType Processor;           // a class derived from BaseAbilityProcessor
    SerializedType PersistentListener;  // a class derived from AbilityPersistentListener; optional
    VisualisationTypes SupportedVisualisationMethods = VisualisationTypes::All;
    // If the Animation flag is set, the cast animation ignores its cooldown.
    VisualisationTypes ForceVisualisations = VisualisationTypes::None;

    // Returns the ability's strength as text for the player. `level` is the Wumble's level, from 0.
    virtual std::string GetScalableDisplayValue(int level) const = 0;
};

// An entry in a Wumble's list of abilities.
struct UnlockableAbility {
    Asset<BaseAbility> Ability;
    int UnlockLevel = 0;  // the Wumble level at which the ability unlocks, from 0
    std::string AbilityPreviewURL;
    FIELDS(Ability, UnlockLevel, AbilityPreviewURL)
};
