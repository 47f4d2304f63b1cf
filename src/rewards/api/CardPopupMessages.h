#pragma once
#include <string>

#include "core/types/Rarities.h"
#include "engine/base/callback.h"

// Upgrades a card before `publish` returns, if the card can be upgraded, and celebrates that in a popup.
struct UIShowCardUpgradePopupEvent {
    std::string CardID;
    Callback<> OnFinished;
    std::string Source;  // `Source` and `SpecialTags` are for analytics
    std::vector<std::string> SpecialTags;
};

// Explains a reward in a popup: cards that unlock an outfit if `ShowDizurInfo` is set, syrup if `ShowSyrupInfo` is set,
// and otherwise random cards of a rarity.
struct UIShowCardRewardInfoPopupEvent {
    CardRarityTypes CardRarityType{};
    int Amount = 0;
    std::string ConfigID, DizurCardID;
    bool ShowDizurInfo = false;
    std::string PetOutfitID;
    bool ForceMainGame = false, ShowSyrupInfo = false;
};
