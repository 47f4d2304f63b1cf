#pragma once
#include "abilities/displays/DisplayEntries.h"
#include "core/types/Rarities.h"
#include "engine/math/curve.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/animators/AnimationEventID.h"
#include "presentation/haptics/ImpactFeedbackStyle.h"

// The settings of the displays that serve all kinds of ability. Their files are in settings/abilities.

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
    float PostAppearLoadTime = 0;  // the longest that the Wumble waits for the end of AppearPfx, in seconds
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
        int DelayTimerMiliSeconds = 0;            // the wait before the effect at the source
        int PostSourceDelayTimerMiliSeconds = 0;  // the wait from the effect at the source to the launch
        AssetReference SourceParticles, ProjectileParticles, TargetParticles;
        float LerpTime = 0;     // how many seconds the flight takes
        Vec2 BendRange;         // degrees by which the first and the last arc to one target lean
        Curve TrajectoryCurve;  // the height above the straight line, along the way from 0 to 1
        FIELDS(BASE(HolderFilter), DelayTimerMiliSeconds, PostSourceDelayTimerMiliSeconds, SourceParticles,
               ProjectileParticles, TargetParticles, LerpTime, BendRange, TrajectoryCurve)
    };
    bool _preLoadPfx = true;
    std::vector<HolderPfxAllocation> HolderPfx;

    void PreLoad() override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
