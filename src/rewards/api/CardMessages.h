#pragma once
#include <string>

// A card counts up towards its next level, reaches it, and is upgraded.
struct CardUpgradeTicksEvent {};
struct CardUpgradedUIEvent {};
struct UICardPopupCardUpgradedEvent {};

struct UIShowCardInfoPopupEvent {
    std::string CardID;
    bool HideLockedState = false, HideUpgradeOption = false, ForceMainGame = false;
    std::string Source;  // for analytics
};
