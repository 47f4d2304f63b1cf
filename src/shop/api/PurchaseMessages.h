#pragma once
#include <optional>
#include <string>

// A purchase that a kill had interrupted is granted. What listeners change is saved together with its rewards.
struct PendingPurchaseGrantedEvent {
    std::string IAPID;    // the name of its IAPData
    std::string OfferID;  // of the offer in which it was bought; else the name of what sold it, or nothing
};
// The same for a purchase in the web shop, when it is claimed.
struct XsollaIAPPurchasedEvent {
    std::string ProductID;               // the general id of its XsollaProduct
    std::string IAPID;                   // the name of its IAPData, by which an offer knows its own
    std::optional<std::string> OfferID;  // as above; none for what was not ordered in this game
};

struct UIShowXsollaPurchasePopupEvent {};  // there is something to claim
struct UIShowXsollaOfferPopupEvent {};     // reminds of the web shop
struct NotEnoughGemsDeclinedEvent {};
