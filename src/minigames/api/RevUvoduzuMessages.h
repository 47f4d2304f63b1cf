#pragma once

struct MCTriggerEndGameEvent {};  // the game is over: the crowd is in the chest, or died on the last try

// These messages play the sounds of the crowd runner.
struct MCCorrectGateSFXEvent {};
struct MCWrongGateSFXEvent {};
struct MCCrowdExpandSFXEvent {};
struct MCCrowdContractSFXEvent {};
struct MCFightStartSFXEvent {};
struct MCObstacleCollisionSFXEvent {};
struct MCWumblesEnterChestSFXEvent {};
struct MCFinishTextAppearSFXEvent {};
struct MCConfettiSFXEvent {};

// RevUvoduzu::JDTriggerEndGameEvent plays the same sound as the drop board's JDTriggerEndGameEvent.
namespace RevUvoduzu {
struct JDTriggerEndGameEvent {};
struct MCTriggerDeathEvent {};  // the whole crowd has died; this message plays no sound
}  // namespace RevUvoduzu
