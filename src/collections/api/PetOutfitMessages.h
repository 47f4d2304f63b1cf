#pragma once
#include <string>

struct NewPetOutfitSelectedEvent {
    std::string PetOutfitAudioID;  // the value of the sound parameter "GlobalPetOutfitID"
    std::string SelectedPetOutfitID;
};
struct PetUnlockAudioEvent {};         // sent when a new outfit is presented
struct PetOutfitTooltipShownEvent {};  // sent when the tooltip explains how to unlock an outfit

struct GrantNewPetOutfitEvent {
    std::string NewOutfitID;
};
struct SelectNewOutfitEvent {  // makes the pet wear the outfit, if the player owns it
    std::string NewOutfitID;
};
struct PetOutfitsUpdatedEvent {};  // sent when the owned, worn or new outfits may have changed

struct UIShowPetOutfitsPopupEvent {};
