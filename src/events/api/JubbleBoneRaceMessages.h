#pragma once

struct JubbleBoneRaceUpdatedEvent {};
struct UIShowEvilBoneInfoPopupEvent {};  // explains the race

// What is heard of the bone race.
struct PetWumbleActivatedAudioEvent {};
struct PetWumbleDeactivatedAudioEvent {};
struct JubbleBoneTimerPausedAudioEvent {};
struct JubbleBoneNewBoneFoundAudioEvent {};
struct JubbleBoneRaceCheckpointIncrementedAudioEvent {};
