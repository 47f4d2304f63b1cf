#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct RewardData;

// A product that was paid for in the store or in the web shop has been given to the player, at once or late. What
// listeners change is saved together with its rewards.
struct PurchaseDeliveredEvent {
    std::string IAPID;  // the name of the product's IAPData
    // The name of the offer, or of whatever else sold the product. None when this game did not ask for the purchase.
    std::optional<std::string> OfferID;
};

struct UIShowPurchaseLatePopupEvent {};  // nobody knows yet whether a payment has gone through
struct UIShowXsollaPurchasePopupEvent {  // rewards from the web shop can be claimed
    std::vector<std::shared_ptr<const RewardData>> Rewards;
};
struct UIShowXsollaOfferPopupEvent {};  // reminds of the web shop
struct NotEnoughGemsDeclinedEvent {};
