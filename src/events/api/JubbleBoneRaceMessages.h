#pragma once

// What is heard of the bone race.
struct PetWumbleActivatedAudioEvent {};
struct PetWumbleDeactivatedAudioEvent {};
struct JubbleBoneTimerPausedAudioEvent {};
struct JubbleBoneNewBoneFoundAudioEvent {};
struct JubbleBoneRaceCheckpointIncrementedAudioEvent {};
