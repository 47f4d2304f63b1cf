#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

struct SubOfferSaveData {
    int OfferPurchasedCount = 0;
    FIELDS("A", OfferPurchasedCount)
};

// An offer of the calendar or of a campaign. It is running, unless it lies in a list of expired offers.
struct OfferSaveData {
    std::string OfferID;
    DateTime OfferStartDate;
    std::vector<struct SubOfferSaveData> SubOfferSaveData;  // the purchases of each sub-offer, by its index
    bool HasShownOfferPopup = false;
    bool HasExpiration = false;
    float MinsToExpire = 0;  // counted from OfferStartDate
    bool HasShownLastChanceOfferPopup = false;
    FIELDS("A", OfferID, "B", OfferStartDate, "C", SubOfferSaveData, "D", HasShownOfferPopup, "E", HasExpiration, "F",
           MinsToExpire, "G", HasShownLastChanceOfferPopup)

    int GetSubOfferPurchaseCount(size_t index) const;
    void IncrementSubOfferPurchaseCount(size_t index);
};

constexpr size_t EndedOffersKept = 8;  // how many entries the lists of completed and of expired offers keep

struct CompletedOfferSaveData {
    std::string OfferID;
    DateTime OfferEndDate;
    DateTime OfferStartDate;  // empty in old saves
    FIELDS("A", OfferID, "B", OfferEndDate, "C", OfferStartDate)
};

struct ScheduledOfferSaveData {
    int WeeklyOfferIndex = 0;
    Records<OfferSaveData> ActiveScheduledOffers;
    std::vector<CompletedOfferSaveData> CompletedScheduledOffers;
    Records<OfferSaveData> ExpiredScheduledOffers;  // the latest ones; each comes back if its slot opens again
    std::vector<std::string> OwedGifts;             // products of chains that have ended; each is given soon
    FIELDS("B", WeeklyOfferIndex, "C", ActiveScheduledOffers, "D", CompletedScheduledOffers, "E",
           ExpiredScheduledOffers, "F", OwedGifts)
};

struct CampaignOffersSaveData {
    Records<OfferSaveData> AllActiveCampaignOffers;
    std::vector<std::string> AllFinishedCampaignOffers;
    std::map<std::string, DateTime> AllOffersToReset;     // when each offer may come again
    std::map<std::string, DateTime> GemBridgingCooldown;  // when the cooldown of each offer ends
    Records<OfferSaveData> ExpiredCampaignOffers;         // the latest ones; each comes back if the clock was ahead
    FIELDS("A", AllActiveCampaignOffers, "B", AllFinishedCampaignOffers, "C", AllOffersToReset, "D",
           GemBridgingCooldown, "E", ExpiredCampaignOffers)
};
