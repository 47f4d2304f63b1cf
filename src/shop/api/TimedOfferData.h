#pragma once
#include "engine/data/content.h"

struct CohortProfile;
struct OfferData;

// An offer that comes when only HoursRemaining are left of an event or a race; see TimedOfferHelper.
struct TimedOfferData {
    int HoursRemaining = 0;
    std::vector<Asset<CohortProfile>> Profiles;  // the player must be in all of them
    Asset<OfferData> Offer;
    FIELDS(HoursRemaining, Profiles, Offer)
};

// Sorts the timed offers of some settings, the earliest first. Reports and removes entries that name no offer.
void SortTimedOffers(std::vector<TimedOfferData>& timedOffers, const Json& json, FieldReader& reader);
