#pragma once

struct MCTriggerEndGameEvent {};  // the crowd is in the chest

// Each message plays a sound of the crowd runner.
struct MCCorrectGateSFXEvent {};
struct MCWrongGateSFXEvent {};
struct MCCrowdExpandSFXEvent {};
struct MCCrowdContractSFXEvent {};
struct MCFightStartSFXEvent {};
struct MCObstacleCollisionSFXEvent {};
struct MCWumblesEnterChestSFXEvent {};
struct MCFinishTextAppearSFXEvent {};
struct MCConfettiSFXEvent {};

// JDTriggerEndGameEvent plays the sound of the drop board's message with the same name.
namespace RevUvoduzu {
struct JDTriggerEndGameEvent {};
struct MCTriggerDeathEvent {};  // the whole crowd is gone; this message plays no sound
}  // namespace RevUvoduzu
