#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID MINIGAME_JUBBLEDROP_HUD = "MiniGame/JubbleDrop/HUD";
inline constexpr PanelID MINIGAME_REVUVODUZU_HUD = "MiniGame/RevUvoduzu/HUD";
}  // namespace TollmarkPanelIds
