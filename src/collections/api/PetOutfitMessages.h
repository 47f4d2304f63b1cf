#pragma once
#include <string>

struct NewPetOutfitSelectedEvent {
    std::string PetOutfitAudioID;  // what sounds know its group by
    std::string SelectedPetOutfitID;
};
struct PetUnlockAudioEvent {};         // a new outfit is presented
struct PetOutfitTooltipShownEvent {};  // says what a locked one asks for

struct GrantNewPetOutfitEvent {
    std::string NewOutfitID;
};
struct SelectNewOutfitEvent {  // the pet is to wear it; nothing happens unless it is owned
    std::string NewOutfitID;
};
struct PetOutfitsUpdatedEvent {};  // what is owned, worn or new has changed

struct UIShowPetOutfitsPopupEvent {};
