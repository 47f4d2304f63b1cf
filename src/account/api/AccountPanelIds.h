#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_SETTINGS = "Popups/Settings";
inline constexpr PanelID POPUP_CREDITS = "Popups/Credits";
inline constexpr PanelID POPUP_SETTINGS_SUBSCRIPTION = "Popups/Settings/Subscription";
inline constexpr PanelID POPUP_DATATRACKING_SETTINGS = "Popups/DataTrackingSettings";
inline constexpr PanelID POPUP_LANGUAGE_SETTINGS = "Popups/LanguageSettings";
inline constexpr PanelID POPUP_RETURN_TO_GAME = "Popups/ReturnToGame";
inline constexpr PanelID POPUP_IAPPURCHASE_PROGRESS = "Popups/IAPPurchaseProgress";
inline constexpr PanelID POPUP_FORCE_UPDATE = "Popups/ForceUpdate";
inline constexpr PanelID POPUP_FORCE_ReOpen = "Popups/ForceReOpen";
inline constexpr PanelID POPUP_LTE_INFO = "Popups/LTEInfo";
inline constexpr PanelID POPUP_GIFTING = "Popups/Gifting";
inline constexpr PanelID POPUP_SURVEY = "Popups/Survey";
inline constexpr PanelID POPUP_RATE_US = "Popups/RateUs";
inline constexpr PanelID POPUP_RATE_US_Feedback = "Popups/RateUsFeedback";
inline constexpr PanelID POPUP_ACCOUNTLINKING_CONFLICT = "Popups/AccountLinkingConflict";
}  // namespace TollmarkPanelIds
