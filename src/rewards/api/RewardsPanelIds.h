#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_CARD_UPGRADE = "Popups/CardUpgrade";
inline constexpr PanelID POPUP_CHEST_INFO = "Popups/ChestInfo";
inline constexpr PanelID POPUP_CARD_INFO = "Popups/CardInfo";
inline constexpr PanelID POPUP_SHOP_CHEST_PURCHASE = "Popups/ShopChestPurchase";
inline constexpr PanelID POPUP_SHOP_FREECHEST_CLAIM = "Popups/ShopFreeChestClaim";
inline constexpr PanelID POPUP_TIMESKIP = "Popups/TimeSkip";
inline constexpr PanelID POPUP_REWARDWHEEL_WUMBLEREWARD = "Popups/RewardWheelWumbleReward";
inline constexpr PanelID POPUP_MULTIREWARDS = "Popups/MultiRewards";
inline constexpr PanelID POPUP_CARD_REWARDINFO = "Popups/CardRewardInfo";
inline constexpr PanelID POPUP_INVENTORY_USE = "Popups/InventoryUse";
inline constexpr PanelID POPUP_GAINED_CONSUMABLES = "Popups/GainedConsumables";
inline constexpr PanelID POPUP_CONSUME_TIME_SKIP_SEQUENCE = "Popups/ConsumeTimeSkipSequence";
inline constexpr PanelID POPUP_CHESTPROBABILITIES = "Popups/ChestProbabilities";
inline constexpr PanelID POPUP_REWARDWHEEL = "Popups/RewardWheel";
}  // namespace TollmarkPanelIds
