#pragma once
#include <string>

struct CardUpgradeTicksEvent {};         // a tile counts new copies up
struct CardUpgradedUIEvent {};           // the tile has counted enough copies for the next upgrade
struct UICardPopupCardUpgradedEvent {};  // the popup of an upgrade shows the new values

struct UIShowCardInfoPopupEvent {
    std::string CardID;
    bool HideLockedState = false, HideUpgradeOption = false, ForceMainGame = false;
    std::string Source;  // for analytics
};
