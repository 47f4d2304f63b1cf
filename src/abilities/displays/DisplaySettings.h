#pragma once
#include "abilities/displays/DisplayEntries.h"
#include "core/types/Rarities.h"
#include "engine/math/curve.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/animators/AnimationEventID.h"
#include "presentation/haptics/ImpactFeedbackStyle.h"

// Settings classes of the generic ability handlers. The JSON files are in content/settings/abilities.

struct BackgroundRarityMapping {
    MetaWumbleRarityTypes Rarity{};
    std::string BackgroundImageAddress;
    FIELDS(Rarity, BackgroundImageAddress)
};
struct PanelActivationSettings : AbilityVisualiserSettings {
    std::string ActivationMomentAnimationTrigger = "Cast";
    std::vector<BackgroundRarityMapping> BackgroundRarities;
};

struct CastSettings : AbilityVisualiserSettings {
    Vec3 PlacementOffset{0, 2, 0};
    std::string TriggerUseAnimatorProperty = "Cast";
    float SequenceTimeoutDuration = 10;
    Asset<AnimationEventID> PlayDisappearPFXSignal;
    AssetReference AppearPfx, DisappearPfx;
    float PostAppearLoadTime = 0;  // maximum time to wait for AppearPfx to end, in seconds
};
struct BasicCastSequenceSettings : CastSettings {
    Asset<AnimationEventID> ResolveResultsSignal, SequenceCompleteSignal;
};

struct FlyoutAllocation : HolderAbilityFilter {
    FlyOutShowPoint ShowPoint = FlyOutShowPoint::Resolve;
    LocID Text;
    Vec3 Offset;
    FIELDS(BASE(HolderAbilityFilter), ShowPoint, Text, Offset)
};
struct BasicFlyoutSettings : AbilityVisualiserSettings {
    std::vector<FlyoutAllocation> Allocations;
};

struct HolderHapticsAllocation {
    ElementId HolderId, AbilityId;
    ImpactFeedbackStyle Pattern{};
    FIELDS(HolderId, AbilityId, Pattern)
};
struct BasicResolveHapticsSettings : AbilityVisualiserSettings {
    ImpactFeedbackStyle _defaultPattern = ImpactFeedbackStyle::Heavy;
    std::vector<HolderHapticsAllocation> _specialisedAllocations;

    ImpactFeedbackStyle GetAssignedPattern(ElementId holderId, ElementId abilityId) const;
};

struct DestinationPfxSettings : AbilityVisualiserSettings {
    struct HolderPfxAllocation : HolderAbilityFilter {
        AssetReference DestinationParticles;
        Vec3 Offset;
        FIELDS(BASE(HolderAbilityFilter), DestinationParticles, Offset)
    };
    bool _preLoadPfx = true;
    std::vector<HolderPfxAllocation> HolderPfx;

    void PreLoad() override;
};

struct ProjectilePfxSettings : AbilityVisualiserSettings {
    struct HolderPfxAllocation : HolderFilter {
        int DelayTimerMiliSeconds = 0;            // delay before SourceParticles
        int PostSourceDelayTimerMiliSeconds = 0;  // delay between SourceParticles and the launch
        AssetReference SourceParticles, ProjectileParticles, TargetParticles;
        float LerpTime = 0;     // flight time in seconds
        Vec2 BendRange;         // arcs to the same target fan out between these angles, in degrees
        Curve TrajectoryCurve;  // height above the straight line, over the progress of the flight (0…1)
        FIELDS(BASE(HolderFilter), DelayTimerMiliSeconds, PostSourceDelayTimerMiliSeconds, SourceParticles,
               ProjectileParticles, TargetParticles, LerpTime, BendRange, TrajectoryCurve)
    };
    bool _preLoadPfx = true;
    std::vector<HolderPfxAllocation> HolderPfx;

    void PreLoad() override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
