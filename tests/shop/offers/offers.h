#pragma once
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "support/driver.h"

// Days of the calendar, which all have a weekly offer too.
inline DateTime chainDay() { return DateTime::Of(2024, 1, 2, 10) + TimeSpan::FromDays(14 * 56); }
inline DateTime verticalChainDay() { return chainDay() + TimeSpan::FromDays(7); }
inline DateTime tiersDay() { return chainDay() + TimeSpan::FromDays(3); }

// The level that brings an offer, for Player::level.
inline int levelOfOffer(std::string_view id) {
    return Asset<OfferData>(format("GameData/shop/offers/{}", id))->RequiredStage;
}

// For Player::save: nothing is used up, so the starter offer comes with its gate, and the one-time popup.
void hasSeenNoOffers(AccountData& account);

inline OffersService& offersOf(const Driver& game) { return game.service<OffersService>(); }
inline void buy(const Driver& game, const OfferPurchaseRequest& purchase) {
    game.service<OfferSeller>().BuyIAP(purchase);
}

// The id of the live offer of a type; empty when there is none.
inline std::string liveOffer(const Driver& game, OfferTypes type) {
    const SharedOffer offer = offersOf(game).AllActiveOffers.Find(type);
    return offer ? offer->OfferID() : "";
}
