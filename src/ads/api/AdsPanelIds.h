#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_BONUSBOX_ADWATCH = "Popups/BonusBoxAdWatch";
inline constexpr PanelID POPUP_ADWATCH_INCOMEBOOST = "Popups/AdWatchIncomeBoost";
inline constexpr PanelID POPUP_VIZEDOZID = "Popups/VIZEDOZID";
inline constexpr PanelID POPUP_VIZEDOZID_TIMECATCHUP = "Popups/VIZEDOZID/TimeCatchup";
}  // namespace TollmarkPanelIds
