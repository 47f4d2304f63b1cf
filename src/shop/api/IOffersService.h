#pragma once
#include <string>

struct OffersUpdatedEvent {};

// What the shop's tab says about offers.
class IOffersService {
public:
    virtual bool HasActiveOffers() const = 0;
    virtual std::string GetNextOfferExpires() const = 0;  // the time until the first one ends, as a text

protected:
    ~IOffersService() = default;
};
