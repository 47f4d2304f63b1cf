#pragma once
#include <string>

#include "core/config/ElementId.h"
#include "core/text/LocID.h"
#include "engine/base/callback.h"

// Messages about offers, subscriptions and the popups that sell something.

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

// These messages open the popups of offers. An override replaces the offer's own title or subtitle.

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

struct UIShowPurchaseConfirmationPopupEvent {  // asks before an offer is paid with gems or another currency
    Callback<> OnConfirmed;
    std::string CostAmount;
    LocID ItemName;
    int RemainingAmount = 0, MaxAmountAvailable = 0;
    const IAPData* Product = nullptr;  // what is bought
};
struct UITieredOfferClaimedEvent {};
struct ForceOfferTriggerEvent {  // sent by testers
    std::string OfferID;
};

struct UIShowRemoveAdsPopupEvent {
    std::string OfferId;
    bool IsManual = false;
    // Returns whether the message names no offer.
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
    const Component* Asker = nullptr;  // told by MissingResourcesPurchasedEvent when the player has bought the items
};
