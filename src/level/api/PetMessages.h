#pragma once

// Messages that the bone race sends to the pet.

struct TogglePetWumbleAvailableEvent {
    bool SetActive = false;  // whether the bone race has started in this level; without it there is no pet
    bool PetTimerPaused = false;
    bool PetTimerActive = false;     // whether the pet should be on the grid
    bool UseLastKnownLevel = false;  // whether the pet keeps its previous level if that is higher than a new worker's
};
struct ActivatePetWumbleEvent {
    bool UseLastKnownIndex = false;
};
struct DeactivatePetWumbleEvent {};

struct OnWorkerPatEvent {};                  // Sent when the player pets the pet.
struct EvilWumbleDisappearingAudioEvent {};  // Sent when the pet's rival disappears.
