#pragma once
#include "core/config/IDynamicConfig.h"
#include "presentation/visuals/UILooks.h"

// The appearance of a campaign's cards, by rarity.
struct UICardsSettings : AssetObject, IDynamicConfig {
    std::vector<CardRarityGroup> CardsRarityVarients;
    std::string GenericCardIconAddress;
    std::string GenericCardAtlasID = "three_cards";

    void PreLoad() override;
    const CardRarityGroup& GetCardRarity(CardRarityTypes type) const;
};
