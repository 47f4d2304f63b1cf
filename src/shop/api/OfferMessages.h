#pragma once
#include <string>

#include "core/config/ElementId.h"
#include "core/text/LocID.h"
#include "engine/base/callback.h"

class Component;
struct IAPData;

struct SubscriptionUpdatedEvent {
    std::string ProductId;
};
struct StagedOfferUpdatedEvent {
    ElementId OfferId;
    bool IsActive = false, StageChanged = false;
    int StageIndex = 0;
};

// These messages open offer popups. An override, if set, replaces the offer's own title or subtitle.
// UIShowOfferPopupEvent ignores the subtitle, because its popup has none.

struct UIShowOfferPopupEvent {
    std::string OfferID;
    LocID OverrideTitleLocID{}, OverrideSubTitleLocID{};
};
struct UIShowChainOfferPopupEvent {
    LocID OverrideTitleLocID{}, OverrideSubTitleLocID{};
};
struct UIShowVerticalChainOfferPopupEvent {
    LocID OverrideTitleLocID{}, OverrideSubTitleLocID{};
};
struct UIShowTieredOfferPopupEvent {
    LocID OverrideTitleLocID{}, OverrideSubTitleLocID{};
};

struct UIShowPurchaseConfirmationPopupEvent {  // asks the player to confirm a purchase with in-game currency
    Callback<> OnConfirmed;
    std::string CostAmount;
    LocID ItemName;
    int RemainingAmount = 0, MaxAmountAvailable = 0;
    const IAPData* Product = nullptr;
};
struct UITieredOfferClaimedEvent {};
struct ForceOfferTriggerEvent {  // sent by the debug menu
    std::string OfferID;
};

struct UIShowRemoveAdsPopupEvent {
    std::string OfferId;
    bool IsManual = false;
    // Returns true if no specific offer was requested.
    bool IsGeneric() const { return OfferId.find_first_not_of(" \t\r\n") == OfferId.npos; }
};
struct UIShowSubscriptionRewardsEvent {
    int PendingRewards = 0;
};
struct UIShowConsumablePurchasePopupEvent {
    std::string EntryID;
};
struct UIShowNotEnoughConsumablesPopupEvent {
    int VariantId = 0, MissingCount = 0;
    const Component* Asker = nullptr;  // notified by MissingResourcesPurchasedEvent after the purchase
};
