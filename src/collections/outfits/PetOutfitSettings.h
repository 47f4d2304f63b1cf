#pragma once
#include "collections/api/MetaWumbleSettings.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "rewards/cards/CardSettings.h"

// One look of the pet. The name of its file is its id in saves.
struct PetOutfitData : AssetObject {
    LocID OutfitDisplayName;
    std::string OutfitIconAddress;
    // The pictures behind the moving preview, behind the pet on other panels, and behind the icon.
    std::string RenderBackgroundIconAddress, PanelBackgroundIconAddress, BackgroundIconAddress;
    bool UnlockByDefault = false;
    CardRarityTypes RarityType{};
    Asset<CardData> CardRequiredToUnlock;
    Asset<MetaWumbleData> MetaWumbleRequiredToUnlock;
    int LevelOfCardToUnlock = 0;  // the level that the card or the Wumble must have
    struct CharacterVisualElement CharacterVisualElement;
    bool hideUntilUnlocked = false;
};

// The variants of one costume. The name of its file is its id in saves.
struct PetOufitGroupData : AssetObject {
    std::string GroupAudioID;  // a label of the sounds' parameter "GlobalPetOutfitID"
    std::vector<Asset<PetOutfitData>> AllPetOutfits;
};

// All outfits. At least one outfit is unlocked by default.
struct PetOutfitSettings : AssetObject {
    std::vector<Asset<PetOufitGroupData>> AllPetGroups;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
