#pragma once
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "support/driver.h"

// These functions return days on which the calendar has a chain or tiered offer, in addition to the weekly offer.

inline DateTime chainDay() { return DateTime::Of(2024, 1, 2, 10) + TimeSpan::FromDays(14 * 56); }
inline DateTime verticalChainDay() { return chainDay() + TimeSpan::FromDays(7); }
inline DateTime tiersDay() { return chainDay() + TimeSpan::FromDays(3); }

// Returns the first level in which the offer appears, for Player::level.
inline int levelOfOffer(std::string_view id) {
    return Asset<OfferData>(format("GameData/shop/offers/{}", id))->RequiredStage;
}

inline const OfferList& weeklyOffers() {
    return Asset<GlobalOfferSettings>("settings/shop/GlobalOffers")
        ->CohortedScheduleOffersList[0]
        .DefaultWeeklyRotatingOffers;
}

// For Player::save: the player has not used up any offers, so the starter offer and the one-time popup can still
// appear.
void hasSeenNoOffers(AccountData& account);

inline OffersService& offersOf(const Driver& game) { return game.service<OffersService>(); }
inline void buy(const Driver& game, const OfferPurchaseRequest& purchase) {
    game.service<OfferSeller>().BuyIAP(purchase);
}

// Returns the ID of the active offer of this type, or an empty string.
inline std::string liveOffer(const Driver& game, OfferTypes type) {
    const SharedOffer offer = offersOf(game).AllActiveOffers.Find(type);
    return offer ? offer->OfferID() : "";
}
