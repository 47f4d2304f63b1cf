#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID SPLASH_SCREEN = "SplashScreen";
}  // namespace TollmarkPanelIds
