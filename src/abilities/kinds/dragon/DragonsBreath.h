#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/displays/ObstacleLooks.h"
#include "core/config/Tag.h"
#include "core/save/data/AbilityLevelData.h"
#include "presentation/effects/animators/AnimationEventID.h"

// This file has what the rules, the fire and the displays of Dragon's Breath share.

struct DragonsBreathAbilityResult : PositionalAbilityResult {  // its WorldPosition is the centre of its area
    DragonsBreathTargetArea TargetArea;
    double DamageMultiplier = 0;  // only for analytics; the fire itself uses the holder's present level

    Json GetAbilityData() const override;
};

struct NewDragonsBreathAreaEvent {
    DragonsBreathTargetArea Area;
};

namespace TargetUtility {
bool IsDragonBreathTarget(const ObstacleInstance& obstacle, const DragonsBreathAbility& ability);
bool IsPositionInTargetArea(GridVector cell, const DragonsBreathTargetArea& area);
std::vector<GridVector> CellsOf(const DragonsBreathTargetArea& area);  // column by column, also cells off the grid

// Returns the middle of that part of the area that lies on the grid and before the next gate. The rows of the gates
// must be ascending.
Vec3 GetCenter(const DragonsBreathTargetArea& area, std::vector<int> gateRows, int maxOccupiedZ);
}  // namespace TargetUtility

struct DragonsBreathSequenceSettings : ObstacleLookSettings {
    AssetReference AppearParticles, DisappearAppearParticles;
    Vec3 ModelDisplayOffset{0, 1.5f, 0.5f};  // the dragon's offset from the centre of an area
    std::string AnimatorPropertyIsFlying = "Flying", AnimatorPropertyIsAttacking = "Hitting";

    // The settings of the cast.
    AssetReference DragonFireParticles;
    Asset<Tag> FireTransformSourceTag;  // the tag of the model's part that breathes the fire
    Asset<AnimationEventID> ResolveResultsSignal, SequenceCompleteSignal, PlayFirePFXSignal;
    float SequenceTimeoutDuration = 10;

    // The flight around an area: its speed in turns a second, the share of a turn at which it starts, and how fast the
    // model can follow, in units and in degrees a second.
    float OrbitSpeedMultiplier = 1, StartOrbitProgress = 0.3333f;
    float MaximumOrbitPositionDelta = 1, MaximumOrbitRotationDelta = 1;

    void PreLoad() override;
};
