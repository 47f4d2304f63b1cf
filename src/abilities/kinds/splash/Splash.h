#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/animators/AnimationEventID.h"

class ObstacleFactory;

// The Wumble waits on an obstacle. When the obstacle breaks, the Wumble dives into the hole, where a puddle appears.
// A tap on the puddle damages obstacles near it, and the Wumble moves on to an obstacle further up, if there is one.
struct SplashAbility : BaseAbility {
    static constexpr GridVector ADJACENT_LOCATIONS[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

    ValuesPerLevel TargetDamagePercentagePerLevel;  // the damage, as a share of the health that the cell's obstacle had
    int SupportedObstacleRewardsMask = -1;
    int SelectorRowOffset = 2;  // rows from one target to the next, at least
    int SystemPriority = 100;
    AssetReference VisualModelAddress;  // the puddle's model

    std::string GetScalableDisplayValue(int level) const override;
};

// Tells whether a cell has lost its obstacle, or never had one.
bool IsDugOut(GridVector cell, const ObstacleFactory& obstacles);

struct SplashSequenceSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference SourceParticles, TargetParticles;  // the effects of the splash
    AssetReference WaitingParticles;
    AssetReference AppearParticles, DisappearAppearParticles;  // when the Wumble returns from a cast, or leaves for one
    Asset<AnimationEventID> SequenceCompleteSignal;            // the signal that the Wumble's dive is over
    Vec3 WaitingOffset{0, 0.5f, 0.25f};
    std::string WaitingAnimTrigger, ObstacleDestroyedAnimTrigger;
    float AnimationSequenceTimeoutDuration = 15;

    void PreLoad() override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
