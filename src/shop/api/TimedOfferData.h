#pragma once
#include "engine/data/content.h"

struct CohortProfile;
struct OfferData;

// An offer of an event or a race that is due from a time before its end; see TimedOfferHelper.
struct TimedOfferData {
    int HoursRemaining = 0;
    std::vector<Asset<CohortProfile>> Profiles;  // the player must be in all of them
    Asset<OfferData> Offer;
    FIELDS(HoursRemaining, Profiles, Offer)
};

// For settings that list some: puts the earliest first, and reports what names no offer.
void SortTimedOffers(std::vector<TimedOfferData>& timedOffers, const Json& json, FieldReader& reader);
