#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

struct SubOfferSaveData {
    int OfferPurchasedCount = 0;
    FIELDS("A", OfferPurchasedCount)
};

// A calendar offer or a campaign offer. It is active, unless it is in a list of expired offers.
struct OfferSaveData {
    std::string OfferID;
    DateTime OfferStartDate;
    std::vector<struct SubOfferSaveData> SubOfferSaveData;  // purchases of each sub-offer, by index
    bool HasShownOfferPopup = false;
    bool HasExpiration = false;
    float MinsToExpire = 0;  // counted from OfferStartDate
    bool HasShownLastChanceOfferPopup = false;
    FIELDS("A", OfferID, "B", OfferStartDate, "C", SubOfferSaveData, "D", HasShownOfferPopup, "E", HasExpiration, "F",
           MinsToExpire, "G", HasShownLastChanceOfferPopup)

    int GetSubOfferPurchaseCount(size_t index) const;
    void IncrementSubOfferPurchaseCount(size_t index);
};

constexpr size_t EndedOffersKept = 8;  // maximum length of the lists of completed and expired offers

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
    Records<OfferSaveData> ExpiredScheduledOffers;  // the latest ones; each is restored if its calendar slot reopens
    std::vector<std::string> OwedGifts;             // free products from ended chain offers, still to be granted
    FIELDS("B", WeeklyOfferIndex, "C", ActiveScheduledOffers, "D", CompletedScheduledOffers, "E",
           ExpiredScheduledOffers, "F", OwedGifts)
};

struct CampaignOffersSaveData {
    Records<OfferSaveData> AllActiveCampaignOffers;
    std::vector<std::string> AllFinishedCampaignOffers;
    std::map<std::string, DateTime> AllOffersToReset;     // when each offer may appear again
    std::map<std::string, DateTime> GemBridgingCooldown;  // when each gem product's cooldown ends
    Records<OfferSaveData> ExpiredCampaignOffers;         // restored if they expired only because the clock was ahead
    FIELDS("A", AllActiveCampaignOffers, "B", AllFinishedCampaignOffers, "C", AllOffersToReset, "D",
           GemBridgingCooldown, "E", ExpiredCampaignOffers)
};
