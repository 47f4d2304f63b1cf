#pragma once
#include <string>

struct CardUpgradeTicksEvent {};         // sent for each step while a tile counts up its new copies
struct CardUpgradedUIEvent {};           // the tile has counted up to the copies needed for the next upgrade
struct UICardPopupCardUpgradedEvent {};  // the upgrade popup now shows the new values

struct UIShowCardInfoPopupEvent {
    std::string CardID;
    bool HideLockedState = false, HideUpgradeOption = false, ForceMainGame = false;
    std::string Source;  // for analytics
};
