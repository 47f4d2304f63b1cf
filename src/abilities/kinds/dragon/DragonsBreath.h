#pragma once
#include "abilities/api/AbilityResult.h"
#include "abilities/api/DragonsBreathAbility.h"
#include "abilities/displays/ObstacleLooks.h"
#include "core/config/Tag.h"
#include "core/save/data/AbilityLevelData.h"
#include "presentation/effects/animators/AnimationEventID.h"

// Types and functions that the source files of the Dragon's Breath ability share.

// The area that is about to catch fire. WorldPosition is its centre, as returned by GetCenter().
struct DragonsBreathAbilityResult : PositionalAbilityResult {
    DragonsBreathTargetArea TargetArea;
    double DamageMultiplier = 0;  // only for analytics; the fire's damage depends on the Wumble's current level

    Json GetAbilityData() const override;
};

struct NewDragonsBreathAreaEvent {
    DragonsBreathTargetArea Area;
};

namespace TargetUtility {
bool IsDragonBreathTarget(const ObstacleInstance& obstacle, const DragonsBreathAbility& ability);
bool IsPositionInTargetArea(GridVector cell, const DragonsBreathTargetArea& area);
// Returns the cells column by column, including those outside the grid.
std::vector<GridVector> CellsOf(const DragonsBreathTargetArea& area);

// Returns the centre of the area, clipped to the grid and to the rows in front of the next gate. `gateRows` must be in
// ascending order.
Vec3 GetCenter(const DragonsBreathTargetArea& area, std::vector<int> gateRows, int maxOccupiedZ);
}  // namespace TargetUtility

struct DragonsBreathSequenceSettings : ObstacleLookSettings {
    AssetReference AppearParticles, DisappearAppearParticles;
    Vec3 ModelDisplayOffset{0, 1.5f, 0.5f};  // the dragon's offset from the centre of the burning area
    std::string AnimatorPropertyIsFlying = "Flying", AnimatorPropertyIsAttacking = "Hitting";

    // Settings of the attack animation, in which the dragon breathes fire.
    AssetReference DragonFireParticles;
    Asset<Tag> FireTransformSourceTag;  // tag of the dragon's mouth, where the fire starts
    Asset<AnimationEventID> ResolveResultsSignal, SequenceCompleteSignal, PlayFirePFXSignal;
    float SequenceTimeoutDuration = 10;

    // The dragon's orbit above the burning area: speed in orbits per second, start position as a fraction of an orbit,
    // and the model's maximum speed in units and in degrees per second.
    float OrbitSpeedMultiplier = 1, StartOrbitProgress = 0.3333f;
    float MaximumOrbitPositionDelta = 1, MaximumOrbitRotationDelta = 1;

    void PreLoad() override;
};
