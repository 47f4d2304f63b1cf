#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/animators/AnimationEventID.h"

class ObstacleFactory;

// The Wumble waits on an obstacle. When the obstacle breaks, the Wumble dives into the hole, where a puddle appears.
// Tapping the puddle, or moving a worker onto it, damages obstacles near it. The Wumble then moves on to an obstacle
// further up, if there is one.
struct SplashAbility : BaseAbility {
    static constexpr GridVector ADJACENT_LOCATIONS[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

    // The damage, as a fraction of the maximum health of the obstacle that was on the puddle's cell.
    ValuesPerLevel TargetDamagePercentagePerLevel;
    int SupportedObstacleRewardsMask = -1;
    int SelectorRowOffset = 2;  // minimum distance from one target to the next, in rows
    int SystemPriority = 100;
    AssetReference VisualModelAddress;  // the puddle's model

    std::string GetScalableDisplayValue(int level) const override;
};

// Returns whether the cell's obstacle has been broken, or the cell never had one.
bool IsDugOut(GridVector cell, const ObstacleFactory& obstacles);

struct SplashSequenceSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference SourceParticles, TargetParticles;
    AssetReference WaitingParticles;
    // Played when the Wumble reappears on an obstacle, and when it leaves, for example to break a magic obstacle.
    AssetReference AppearParticles, DisappearAppearParticles;
    Asset<AnimationEventID> SequenceCompleteSignal;  // animation event at the end of the Wumble's dive
    Vec3 WaitingOffset{0, 0.5f, 0.25f};
    std::string WaitingAnimTrigger, ObstacleDestroyedAnimTrigger;
    float AnimationSequenceTimeoutDuration = 15;

    void PreLoad() override;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
