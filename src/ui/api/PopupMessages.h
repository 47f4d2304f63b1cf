#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

enum class ItemArchetype;

// Opens a popup that explains parts of the game. Each field that is true shows one group of explanations.
struct UIShowInfoPopupEvent {
    bool ShowFlagInfoGraph = false, ShowTrophyInfoGraph = false, ShowCoopRaceInfoGraph = false;
    bool ShowJubbleDropInfoGraph = false, ShowRevUvoduzuInfoGraph = false, JubbleBoneRaceInfoGroup = false;
    bool ShowBattlePassInfoGroup = false, ShowBattlePassPremiumInfoGroup = false;
    bool ShowBattlePassDareDiriInfoGroup = false, ShowMagicWumbleInfoGroup = false, ShowXsollaInfoGroup = false;
    std::vector<UIShowInfoPopupEvent> ShowNext;  // the next page, if there is one
};

// Opens the popup in which the player uses items. The fields may give the place where an item is to be used, and the
// kind of item that is shown first.
struct UIShowInventoryUsePopupEvent {
    std::optional<GridVector> TargetPos;
    std::optional<ItemArchetype> InitialItemArchetype;
};
