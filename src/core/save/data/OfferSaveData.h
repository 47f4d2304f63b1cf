#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/time/DateTime.h"

struct SubOfferSaveData {
    int OfferPurchasedCount = 0;
    FIELDS("A", OfferPurchasedCount)
};

// An offer that runs, scheduled or of a campaign.
struct OfferSaveData {
    std::string OfferID;
    DateTime OfferStartDate;
    std::vector<struct SubOfferSaveData> SubOfferSaveData;  // as many as were needed so far
    bool HasShownOfferPopup = false;
    bool HasExpiration = false;
    float MinsToExpire = 0;  // from the start
    bool HasShownLastChanceOfferPopup = false;
    FIELDS("A", OfferID, "B", OfferStartDate, "C", SubOfferSaveData, "D", HasShownOfferPopup, "E", HasExpiration, "F",
           MinsToExpire, "G", HasShownLastChanceOfferPopup)

    int GetSubOfferPurchaseCount(size_t index) const;
    void IncrementSubOfferPurchaseCount(size_t index);
};

struct CompletedOfferSaveData {
    std::string OfferID;
    DateTime OfferEndDate;
    FIELDS("A", OfferID, "B", OfferEndDate)
};

struct ScheduledOfferSaveData {
    int WeeklyOfferIndex = 0;
    Records<OfferSaveData> ActiveScheduledOffers;
    std::vector<CompletedOfferSaveData> CompletedScheduledOffers;
    Records<OfferSaveData> ExpiredScheduledOffers;  // the latest: the clock may have been ahead
    std::vector<std::string> OwedGifts;             // products of chains that have ended; each is given soon
    FIELDS("B", WeeklyOfferIndex, "C", ActiveScheduledOffers, "D", CompletedScheduledOffers, "E",
           ExpiredScheduledOffers, "F", OwedGifts)
};

struct CampaignOffersSaveData {
    Records<OfferSaveData> AllActiveCampaignOffers;
    std::vector<std::string> AllFinishedCampaignOffers;
    std::map<std::string, DateTime> AllOffersToReset;     // when each may come again
    std::map<std::string, DateTime> GemBridgingCooldown;  // when each one's cooldown ends
    FIELDS("A", AllActiveCampaignOffers, "B", AllFinishedCampaignOffers, "C", AllOffersToReset, "D",
           GemBridgingCooldown)
};
