#pragma once
#include "collections/api/MetaWumbleSettings.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "rewards/cards/CardSettings.h"

// One outfit of the pet. Its file name is its ID in saves.
struct PetOutfitData : AssetObject {
    LocID OutfitDisplayName;
    std::string OutfitIconAddress;
    // The backgrounds of the animated preview, of the pet in other panels, and of the icon.
    std::string RenderBackgroundIconAddress, PanelBackgroundIconAddress, BackgroundIconAddress;
    bool UnlockByDefault = false;
    CardRarityTypes RarityType{};
    Asset<CardData> CardRequiredToUnlock;
    Asset<MetaWumbleData> MetaWumbleRequiredToUnlock;
    int LevelOfCardToUnlock = 0;  // the level that the required card or Wumble must reach
    struct CharacterVisualElement CharacterVisualElement;
    bool hideUntilUnlocked = false;
};

// A group of outfits: the variants of one costume. Its file name is its ID in saves.
struct PetOufitGroupData : AssetObject {
    std::string GroupAudioID;  // a value of the sound parameter "GlobalPetOutfitID"
    std::vector<Asset<PetOutfitData>> AllPetOutfits;
};

// All outfits of the pet. At least one must be unlocked by default.
struct PetOutfitSettings : AssetObject {
    std::vector<Asset<PetOufitGroupData>> AllPetGroups;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
