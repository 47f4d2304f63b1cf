#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_ERROR = "Popups/Error";
inline constexpr PanelID POPUP_EXIT = "Popups/Exit";
inline constexpr PanelID POPUP_TRY_AGAIN = "Popups/TryAgain";
inline constexpr PanelID POPUP_SCREENFADER = "Popups/ScreenFader";
}  // namespace TollmarkPanelIds
