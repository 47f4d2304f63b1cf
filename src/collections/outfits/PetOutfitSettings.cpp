#include "collections/outfits/PetOutfitSettings.h"

#include <set>

#include "engine/base/log.h"

CONTENT(PetOutfitData, OutfitDisplayName, OutfitIconAddress, RenderBackgroundIconAddress, PanelBackgroundIconAddress,
        BackgroundIconAddress, UnlockByDefault, RarityType, CardRequiredToUnlock, MetaWumbleRequiredToUnlock,
        LevelOfCardToUnlock, CharacterVisualElement, hideUntilUnlocked)
CONTENT(PetOufitGroupData, GroupAudioID, AllPetOutfits)
CONTENT(PetOutfitSettings, AllPetGroups)

void PetOutfitSettings::Loaded(const Json&, FieldReader&) {
    std::set<std::string> ids;
    bool hasDefault = false;
    for (const Asset<PetOufitGroupData>& group : AllPetGroups) {
        for (const Asset<PetOutfitData>& outfit : group->AllPetOutfits) {
            if (!ids.insert(outfit.name()).second) logError("Two outfits are called '{}'", outfit.name());
            hasDefault |= outfit->UnlockByDefault;
            const Asset<CardData>& card = outfit->CardRequiredToUnlock;
            if (card && card->StatValueDefinition.MaxLevel() < outfit->LevelOfCardToUnlock)
                logError("The outfit '{}' asks for a level that '{}' does not have", outfit.name(), card.name());
        }
    }
    if (!hasDefault) logError("No outfit is unlocked by default");
}
