#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct RewardData;

// What was paid for has arrived, in the store or in the web shop, at once or late. What listeners change is saved
// together with its rewards.
struct PurchaseDeliveredEvent {
    std::string IAPID;  // the name of its IAPData
    // Of the offer, or whatever else sold it; none if this game has not asked for it.
    std::optional<std::string> OfferID;
};

struct UIShowPurchaseLatePopupEvent {};  // nobody knows yet whether a payment has gone through
struct UIShowXsollaPurchasePopupEvent {  // there is something to claim
    std::vector<std::shared_ptr<const RewardData>> Rewards;
};
struct UIShowXsollaOfferPopupEvent {};  // reminds of the web shop
struct NotEnoughGemsDeclinedEvent {};
