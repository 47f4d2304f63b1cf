#pragma once
#include "core/save/data/Record.h"
#include "engine/data/fields.h"

struct PetOutfitSave {
    std::string OutfitID;
    bool ShowBadging = true;
    FIELDS("A", OutfitID, "B", ShowBadging)
};

struct PetOutfitGroupSave {
    int LastSelectOutfit = 0;  // the group's most recently selected outfit, by index
    std::string OutfitGroupID;
    Records<PetOutfitSave> Outfits;
    bool ShowBadging = true;
    FIELDS("A", LastSelectOutfit, "B", OutfitGroupID, "C", Outfits, "D", ShowBadging)
};

// The pet outfits that the player owns.
struct PetOutfitSaveData {
    Records<PetOutfitGroupSave> UnlockedOutfits;
    std::string SelectedOutfitID;
    bool ShowBadging = false;
    FIELDS("C", UnlockedOutfits, "D", SelectedOutfitID, "E", ShowBadging)
};
