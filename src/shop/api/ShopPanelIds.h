#pragma once
#include "ui/api/PanelID.h"

namespace TollmarkPanelIds {
inline constexpr PanelID POPUP_IAP_INFO = "Popups/IAPInfoDesc";
inline constexpr PanelID POPUP_PURCHASE_LATE = "Popups/PurchaseLate";
inline constexpr PanelID POPUP_NOT_ENOUGH_GEMS = "Popups/NotEnoughGems";
inline constexpr PanelID POPUP_NOT_ENOUGH_RESOURCES = "Popups/NotEnoughResources";
inline constexpr PanelID POPUP_ELIXIR_PURCHASE = "Popups/ElixirPurchase";
inline constexpr PanelID POPUP_FREE_GEMS = "Popups/FreeGems";
inline constexpr PanelID POPUP_REMOVE_ADS = "Popups/RemoveAds";
inline constexpr PanelID POPUP_COLLECTED_SUBSCRIPTION_REWARDS = "Popups/CollectSubscriptionRewards";
inline constexpr PanelID POPUP_Offer_Info = "Popups/OfferInfo";
inline constexpr PanelID POPUP_PurchaseConfirmation = "Popups/PurchaseConfirmation";
inline constexpr PanelID POPUP_CHAIN_OFFERS = "Popups/ChainOffers";
inline constexpr PanelID POPUP_CHAIN_OFFERS_VERTICAL = "Popups/ChainOffers/Vertical";
inline constexpr PanelID POPUP_ITEM_PURCHASE = "Popups/ItemPurchase";
inline constexpr PanelID POPUP_NOT_ENOUGH_CONSUMABLES = "Popups/NoEnoughConsumables";
inline constexpr PanelID POPUP_TIERED_OFFERS = "Popups/TieredOffer";
inline constexpr PanelID POPUP_XSOLLAPURCHASE = "Popups/XsollaPurchase";
inline constexpr PanelID POPUP_XSOLLAOFFER = "Popups/XsollaOffer";
}  // namespace TollmarkPanelIds
