#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_LTE_REWARDS = "Popups/LTERewards";
inline constexpr PanelID POPUP_LTE_FORCEEXIT = "Popups/LTEForceExit";
inline constexpr PanelID POPUP_COOP_RACE = "Popups/CoopRace";
inline constexpr PanelID POPUP_LTE_EARLY_ENTRY = "Popups/LTEEarlyEntry";
inline constexpr PanelID POPUP_PETWUMBLEREWARDS = "Popups/PetWumble/Rewards";
inline constexpr PanelID POPUP_PET_WUMBLEGONE = "Popups/PetWumble/Gone";
inline constexpr PanelID POPUP_PET_WUMBLEFINALOFFER = "Popups/PetWumble/FinalOffer";
inline constexpr PanelID POPUP_PET_WUMBLEEVILBONEINFO = "Popups/PetWumble/EvilBoneInfo";
inline constexpr PanelID POPUP_BATTLEPASS_MAIN = "Popups/BattlePass/Main";
inline constexpr PanelID POPUP_BATTLEPASS_END = "Popups/BattlePass/End";
inline constexpr PanelID POPUP_BATTLEPASS_UPSELL = "Popups/BattlePass/Upsell";
}  // namespace TollmarkPanelIds
