#pragma once
#include <string>

#include "core/types/Rarities.h"
#include "engine/base/callback.h"

// Upgrades a card, if possible, and shows the upgrade in a popup. The upgrade itself is done when `publish` returns.
struct UIShowCardUpgradePopupEvent {
    std::string CardID;
    Callback<> OnFinished;
    std::string Source;  // `Source` and `SpecialTags` are for analytics
    std::vector<std::string> SpecialTags;
};

// Opens a popup that explains a reward: random cards of a rarity, cards that unlock a pet outfit (`ShowDizurInfo`), or
// syrup (`ShowSyrupInfo`).
struct UIShowCardRewardInfoPopupEvent {
    CardRarityTypes CardRarityType{};
    int Amount = 0;
    std::string ConfigID, DizurCardID;
    bool ShowDizurInfo = false;
    std::string PetOutfitID;
    bool ForceMainGame = false, ShowSyrupInfo = false;
};
