#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/animators/AnimationEventID.h"

class ObstacleFactory;

// The Wumble waits on an obstacle and dives into the hole when that breaks. A tap on the puddle strikes all around it,
// and the Wumble moves on to an obstacle further up.
struct SplashAbility : BaseAbility {
    static constexpr GridVector ADJACENT_LOCATIONS[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

    ValueLines TargetDamagePercentagePerLevel;  // a share of the broken obstacle's whole health
    int SupportedObstacleRewardsMask = -1;
    int SelectorRowOffset = 2;  // rows from one target to the next, at least
    int SystemPriority = 100;
    AssetReference VisualModelAddress;  // the puddle

    std::string GetScalableDisplayValue(int level) const override;
};

// Whether a cell is rid of its obstacle, or never had one.
bool IsDugOut(GridVector cell, const ObstacleFactory& obstacles);

struct SplashSequenceSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference SourceParticles, TargetParticles;  // of the splash
    AssetReference WaitingParticles;
    AssetReference AppearParticles, DisappearAppearParticles;  // the waiting Wumble comes from a cast, or goes to one
    Asset<AnimationEventID> SequenceCompleteSignal;            // of its dive
    Vec3 WaitingOffset{0, 0.5f, 0.25f};
    std::string WaitingAnimTrigger, ObstacleDestroyedAnimTrigger;
    float AnimationSequenceTimeoutDuration = 15;

    void PreLoad() override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
