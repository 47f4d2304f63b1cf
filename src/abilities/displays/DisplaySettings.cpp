#include "abilities/displays/DisplaySettings.h"

#include "presentation/assets/AddressableFactory.h"

CONTENT(PanelActivationSettings, ActivationMomentAnimationTrigger, BackgroundRarities)
CONTENT(CastSettings, PlacementOffset, TriggerUseAnimatorProperty, SequenceTimeoutDuration, PlayDisappearPFXSignal,
        AppearPfx, DisappearPfx, PostAppearLoadTime)
CONTENT(BasicCastSequenceSettings, BASE(CastSettings), ResolveResultsSignal, SequenceCompleteSignal)
CONTENT(BasicFlyoutSettings, Allocations)
CONTENT(BasicResolveHapticsSettings, _defaultPattern, _specialisedAllocations)
CONTENT(DestinationPfxSettings, _preLoadPfx, HolderPfx)
CONTENT(ProjectilePfxSettings, _preLoadPfx, HolderPfx)

ImpactFeedbackStyle BasicResolveHapticsSettings::GetAssignedPattern(ElementId holderId, ElementId abilityId) const {
    for (const HolderHapticsAllocation& entry : _specialisedAllocations) {
        if (entry.HolderId == holderId && entry.AbilityId == abilityId) return entry.Pattern;
    }
    return _defaultPattern;
}

void DestinationPfxSettings::PreLoad() {
    if (!_preLoadPfx) return;
    for (const HolderPfxAllocation& entry : HolderPfx) AddressableFactory::PreLoadAsset(entry.DestinationParticles);
}

void ProjectilePfxSettings::PreLoad() {
    if (!_preLoadPfx) return;
    for (const HolderPfxAllocation& entry : HolderPfx) {
        for (const AssetReference* effect :
             {&entry.ProjectileParticles, &entry.SourceParticles, &entry.TargetParticles})
            AddressableFactory::PreLoadAsset(*effect);
    }
}

void ProjectilePfxSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const HolderPfxAllocation& entry : HolderPfx) {
        if (!entry.ProjectileParticles.IsSet())
            reader.error(json, format("the entry of holder {} has no ProjectileParticles", entry.HolderId.ToString()));
    }
}
