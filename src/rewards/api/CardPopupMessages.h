#pragma once
#include <string>

#include "core/types/Rarities.h"
#include "engine/base/callback.h"

// Upgrades a card before `publish` returns, and celebrates that.
struct UIShowCardUpgradePopupEvent {
    std::string CardID;
    Callback<> OnFinished;
    std::string Source;  // `Source` and `SpecialTags` are for analytics
    std::vector<std::string> SpecialTags;
};

// Explains a reward of an event: cards that unlock an outfit, else syrup, else random cards of a rarity.
struct UIShowCardRewardInfoPopupEvent {
    CardRarityTypes CardRarityType{};
    int Amount = 0;
    std::string ConfigID, DizurCardID;
    bool ShowDizurInfo = false;
    std::string PetOutfitID;
    bool ForceMainGame = false, ShowSyrupInfo = false;
};
