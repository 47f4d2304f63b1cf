#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct RewardData;

// Published when a product from the store or the web shop is delivered to the player, even if it arrives late. Changes
// made by listeners are saved together with the product's rewards.
struct PurchaseDeliveredEvent {
    std::string IAPID;  // the name of the product's IAPData
    // The id of the offer that sold the product. If no offer did, this is empty or another text, such as the product's
    // name. nullopt if the game has no record of requesting the purchase.
    std::optional<std::string> OfferID;
};

struct UIShowPurchaseLatePopupEvent {};  // shown while it is unknown whether a payment went through
struct UIShowXsollaPurchasePopupEvent {  // shown when web shop rewards can be claimed
    std::vector<std::shared_ptr<const RewardData>> Rewards;
};
struct UIShowXsollaOfferPopupEvent {};  // reminds the player of the web shop
struct NotEnoughGemsDeclinedEvent {};
