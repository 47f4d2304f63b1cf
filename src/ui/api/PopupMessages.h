#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

enum class ItemArchetype;

// Opens the info popup, which explains game features. Each field that is true shows one section.
struct UIShowInfoPopupEvent {
    bool ShowFlagInfoGraph = false, ShowTrophyInfoGraph = false, ShowCoopRaceInfoGraph = false;
    bool ShowJubbleDropInfoGraph = false, ShowRevUvoduzuInfoGraph = false, JubbleBoneRaceInfoGroup = false;
    bool ShowBattlePassInfoGroup = false, ShowBattlePassPremiumInfoGroup = false;
    bool ShowBattlePassDareDiriInfoGroup = false, ShowMagicWumbleInfoGroup = false, ShowXsollaInfoGroup = false;
    std::vector<UIShowInfoPopupEvent> ShowNext;  // the next page, if any
};

// Opens the popup for using items from the inventory. The fields optionally set the cell to use an item on, and the
// type of item to show first.
struct UIShowInventoryUsePopupEvent {
    std::optional<GridVector> TargetPos;
    std::optional<ItemArchetype> InitialItemArchetype;
};
