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

// The end of the crowd runner sounds like that of the drop board, whose message has the same name.
namespace RevUvoduzu {
struct JDTriggerEndGameEvent {};
struct MCTriggerDeathEvent {};  // the whole crowd is gone; this message plays no sound
}  // namespace RevUvoduzu
