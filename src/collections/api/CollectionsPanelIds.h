#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_PET_OUTFITS = "Popups/PetWumble/Outfits";
inline constexpr PanelID MAGICWUMBLES_MAGICOBSTACLE = "MagicWumbles/MagicObstacle";
inline constexpr PanelID MAGICWUMBLES_INFOPOPUP = "MagicWumbles/InfoPopup";
inline constexpr PanelID MAGICWUMBLES_BACKFILLPOPUP = "MagicWumbles/BackFillPopup";
inline constexpr PanelID MAGICWUMBLES_ABILITYINFOPOPUP = "MagicWumbles/AbilityInfoPopup";
inline constexpr PanelID MAGICWUMBLES_SHOWCASEPOPUP = "MagicWumbles/ShowCasePopup";
inline constexpr PanelID MAGICWUMBLES_UPGRADE = "MagicWumbles/Upgrade";
}  // namespace TollmarkPanelIds
