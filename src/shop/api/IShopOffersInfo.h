#pragma once
#include <string>

struct OffersUpdatedEvent {};

// Tells the HUD whether the shop has offers, and when the next one expires.
class IShopOffersInfo {
public:
    virtual bool HasOffersInShop() const = 0;
    virtual std::string GetNextOfferExpires() const = 0;  // the remaining time, as text

protected:
    ~IShopOffersInfo() = default;
};
