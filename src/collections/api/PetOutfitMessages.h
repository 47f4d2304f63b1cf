#pragma once
#include <string>

struct NewPetOutfitSelectedEvent {
    std::string PetOutfitAudioID;  // the name that the sounds use for the outfit's group
    std::string SelectedPetOutfitID;
};
struct PetUnlockAudioEvent {};         // a new outfit is presented
struct PetOutfitTooltipShownEvent {};  // the tooltip says how to unlock an outfit

struct GrantNewPetOutfitEvent {
    std::string NewOutfitID;
};
struct SelectNewOutfitEvent {  // lets the pet wear the outfit, if the player owns it
    std::string NewOutfitID;
};
struct PetOutfitsUpdatedEvent {};  // which outfits are owned, worn or new may have changed

struct UIShowPetOutfitsPopupEvent {};
