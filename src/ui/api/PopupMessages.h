#pragma once
#include <optional>
#include <vector>

#include "core/types/GridVector.h"

enum class ItemArchetype;

// Explains parts of the game. Each field that is true shows one group of explanations.
struct UIShowInfoPopupEvent {
    bool ShowFlagInfoGraph = false, ShowTrophyInfoGraph = false, ShowCoopRaceInfoGraph = false;
    bool ShowJubbleDropInfoGraph = false, ShowRevUvoduzuInfoGraph = false, JubbleBoneRaceInfoGroup = false;
    bool ShowBattlePassInfoGroup = false, ShowBattlePassPremiumInfoGroup = false;
    bool ShowBattlePassDareDiriInfoGroup = false, ShowMagicWumbleInfoGroup = false, ShowXsollaInfoGroup = false;
    std::vector<UIShowInfoPopupEvent> ShowNext;  // the next page, if there is one
};

// Lets the player use an item, perhaps of a certain kind or at a certain place.
struct UIShowInventoryUsePopupEvent {
    std::optional<GridVector> TargetPos;
    std::optional<ItemArchetype> InitialItemArchetype;
};
