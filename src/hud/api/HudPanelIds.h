#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID HUD = "HUD";
inline constexpr PanelID CARD_COLLECTION_HUD_PANEL = "CardCollectionHUDPanel";
inline constexpr PanelID SHOP_HUD_PANEL = "ShopHUDPanel";
inline constexpr PanelID METAWUMBLE_HUD_PANEL = "MetaWumbleHUDPanel";
inline constexpr PanelID LTE = "LTE";
}  // namespace TollmarkPanelIds
