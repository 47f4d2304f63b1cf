#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_ABILITY_ACTIVATION = "Popups/Ability/ActivationPopup";
}  // namespace TollmarkPanelIds
