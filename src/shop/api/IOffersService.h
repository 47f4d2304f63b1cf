#pragma once
#include <string>

struct OffersUpdatedEvent {};

// What the shop's tab says about the offers that stand there.
class IOffersService {
public:
    virtual bool HasOffersInShop() const = 0;
    virtual std::string GetNextOfferExpires() const = 0;  // the time until the first one ends, as a text

protected:
    ~IOffersService() = default;
};
