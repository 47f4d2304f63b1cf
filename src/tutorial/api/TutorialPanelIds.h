#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID FTUE_DARKENATOR = "FTUE/FTUEDarkenatorPanel";
inline constexpr PanelID FTUE_DIALOGUE = "FTUE/FTUEDialoguePanel";
}  // namespace TollmarkPanelIds
