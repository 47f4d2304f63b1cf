#pragma once

// Messages from the bone race to the pet.

struct TogglePetWumbleAvailableEvent {
    bool SetActive = false;  // whether the bone race has begun in this level; without the race there is no pet
    bool PetTimerPaused = false;
    bool PetTimerActive = false;     // whether the pet is to be on the grid
    bool UseLastKnownLevel = false;  // whether the pet keeps its last level if that is higher than a new worker's
};
struct ActivatePetWumbleEvent {
    bool UseLastKnownIndex = false;
};
struct DeactivatePetWumbleEvent {};

struct OnWorkerPatEvent {};                  // Sent when the player has petted the pet.
struct EvilWumbleDisappearingAudioEvent {};  // Sent when the pet's rival disappears.
