#pragma once

// What the bone race asks of the pet.
struct TogglePetWumbleAvailableEvent {
    bool SetActive = false;  // there is a pet at all
    bool PetTimerPaused = false;
    bool PetTimerActive = false;     // it belongs on the grid
    bool UseLastKnownLevel = false;  // else it comes like a new worker
};
struct ActivatePetWumbleEvent {
    bool UseLastKnownIndex = false;
};
struct DeactivatePetWumbleEvent {};

struct OnWorkerPatEvent {};                  // the pet was petted
struct EvilWumbleDisappearingAudioEvent {};  // its rival is gone
