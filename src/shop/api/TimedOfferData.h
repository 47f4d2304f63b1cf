#pragma once
#include "engine/data/content.h"

struct CohortProfile;
struct OfferData;

// An offer that starts when only HoursRemaining hours are left in an event or race; see TimedOfferHelper.
struct TimedOfferData {
    int HoursRemaining = 0;
    std::vector<Asset<CohortProfile>> Profiles;  // the player must be in all of these cohorts
    Asset<OfferData> Offer;
    FIELDS(HoursRemaining, Profiles, Offer)
};

// Sorts timed offers by their start, earliest first. Reports and removes entries without an offer.
void SortTimedOffers(std::vector<TimedOfferData>& timedOffers, const Json& json, FieldReader& reader);
