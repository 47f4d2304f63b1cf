#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/displays/ObstacleLooks.h"
#include "core/config/Tag.h"
#include "core/save/data/AbilityLevelData.h"
#include "presentation/effects/animators/AnimationEventID.h"

// What the rules, the fire and the displays of Dragon's Breath share.

struct DragonsBreathAbilityResult : PositionalAbilityResult {  // at the centre of its area
    DragonsBreathTargetArea TargetArea;
    double DamageMultiplier = 0;  // for analytics: the fire follows its holder's level

    Json GetAbilityData() const override;
};

struct NewDragonsBreathAreaEvent {
    DragonsBreathTargetArea Area;
};

namespace TargetUtility {
bool IsDragonBreathTarget(const ObstacleInstance& obstacle, const DragonsBreathAbility& ability);
bool IsPositionInTargetArea(GridVector cell, const DragonsBreathTargetArea& area);
std::vector<GridVector> CellsOf(const DragonsBreathTargetArea& area);  // column by column, also those off the grid

// The middle of what lies on the grid and before the next gate. The rows of the gates are ascending.
Vec3 GetCenter(const DragonsBreathTargetArea& area, std::vector<int> gateMarkers, int maxOccupiedZ);
}  // namespace TargetUtility

struct DragonsBreathSequenceSettings : ObstacleLookSettings {
    AssetReference AppearParticles, DisappearAppearParticles;
    Vec3 ModelDisplayOffset{0, 1.5f, 0.5f};  // from the centre of an area
    std::string AnimatorPropertyIsFlying = "Flying", AnimatorPropertyIsAttacking = "Hitting";

    // The cast.
    AssetReference DragonFireParticles;
    Asset<Tag> FireTransformSourceTag;  // of the part of the model that they come from
    Asset<AnimationEventID> ResolveResultsSignal, SequenceCompleteSignal, PlayFirePFXSignal;
    float SequenceTimeoutDuration = 10;

    // The flight, in turns; and how fast the model follows, in units and degrees. All by the second.
    float OrbitSpeedMultiplier = 1, StartOrbitProgress = 0.3333f;
    float MaximumOrbitPositionDelta = 1, MaximumOrbitRotationDelta = 1;

    void PreLoad() override;
};
