#pragma once

// The names of screens and popups; that of a panel's template stands in content/panels/.
namespace TollmarkPanelIds {
inline constexpr const char* HUD = "HUD";
inline constexpr const char* SPLASH_SCREEN = "SplashScreen";
inline constexpr const char* LTE = "LTE";
inline constexpr const char* POPUP_MULTIREWARDS = "Popups/MultiRewards";
inline constexpr const char* POPUP_ABILITY_ACTIVATION = "Popups/Ability/ActivationPopup";
inline constexpr const char* POPUP_RETURN_TO_GAME = "Popups/ReturnToGame";
inline constexpr const char* POPUP_OFFLINE_EARNINGS = "Popups/OfflineEarnings";
inline constexpr const char* POPUP_GIFTING = "Popups/Gifting";
inline constexpr const char* POPUP_LTE_REWARDS = "Popups/LTERewards";
inline constexpr const char* FTUE_DIALOGUE = "FTUE/FTUEDialoguePanel";
inline constexpr const char* FTUE_DARKENATOR = "FTUE/FTUEDarkenatorPanel";
}  // namespace TollmarkPanelIds
