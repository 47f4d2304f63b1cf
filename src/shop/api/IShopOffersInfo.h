#pragma once
#include <string>

struct OffersUpdatedEvent {};

// What the shop's tab shows about the offers in the shop.
class IShopOffersInfo {
public:
    virtual bool HasOffersInShop() const = 0;
    virtual std::string GetNextOfferExpires() const = 0;  // the time until the first offer ends, as a text

protected:
    ~IShopOffersInfo() = default;
};
