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

// What a collected Wumble can do in a level. Each kind is a class of its own; the ability stands in the Parts.json
// of its Wumble. All holders share the asset; what one of them remembers is in its save record.
struct BaseAbility : IdentifiedAsset {
    LocID Title, Description;
    LocID ValueTitle;    // the caption of GetScalableDisplayValue
    LocID ValueMeaning;  // says what that value, its [0], stands for, where the caption does not
    TimeFormatOptions ScaledStatDisplayFormat = TimeFormatOptions::None;  // of a value that is a duration
    std::string Icon;
    std::vector<EventAutomaticTriggerGenerator> AutomaticTriggers;
    PrerequisiteSet Prerequisites;
    SerializedType Processor;           // a BaseAbilityProcessor
    SerializedType PersistentListener;  // an AbilityPersistentListener, or none
    VisualisationTypes SupportedVisualisationMethods = VisualisationTypes::All;
    VisualisationTypes ForceVisualisations = VisualisationTypes::None;  // shown also during their cooldown

    // Its strength as players read it. A holder's level counts from 0.
    virtual std::string GetScalableDisplayValue(int level) const = 0;
};

// An ability in its holder's settings.
struct UnlockableAbility {
    Asset<BaseAbility> Ability;
    int UnlockLevel = 0;  // the holder's, from 0
    std::string AbilityPreviewURL;
    FIELDS(Ability, UnlockLevel, AbilityPreviewURL)
};
