#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_FACTORY_AUTOMATE = "Popups/FactoryAutomate";
inline constexpr PanelID POPUP_FACTORY_ACTIVATE = "Popups/FactoryActivate";
inline constexpr PanelID POPUP_CHECKPOINT_ACTIVATE = "Popups/CheckpointActivate";
inline constexpr PanelID POPUP_ENDLEVEL_ACTIVATE = "Popups/EndLevelActivate";
inline constexpr PanelID POPUP_OFFLINE_EARNINGS = "Popups/OfflineEarnings";
inline constexpr PanelID POPUP_TREATBOX = "Popups/TreatBox";
inline constexpr PanelID POPUP_UNCLAIMEDREWARDS = "Popups/UnclaimedRewards";
inline constexpr PanelID POPUP_DERIZURODORU_OBSTACLE = "Popups/DerizUrodoru/Obstacle";
inline constexpr PanelID POPUP_DERIZURODORU_EXPIRED = "Popups/DerizUrodoru/Expired";
}  // namespace TollmarkPanelIds
