#pragma once
#include "core/config/IDynamicConfig.h"
#include "shop/offers/OfferData.h"

struct CohortProfile;

// These settings say which offers a player gets, by progress in a campaign and by the calendar.

using OfferList = std::vector<Asset<OfferData>>;
using OfferCohorts = std::vector<Asset<CohortProfile>>;

struct TargetedOffers {
    OfferCohorts profiles;  // the player must be in one of these cohorts
    OfferList StageOffers;
    FIELDS(profiles, StageOffers)
};

// Special offers for a player who lacks gems. If LinkedGemIAP is the smallest pack with enough gems, one of these
// offers can be shown beside it.
struct GemBridgeOffers {
    Asset<IAPData> LinkedGemIAP;
    int CooldownInHours = 0;  // from the offer's start
    OfferTypes LinkedOfferType{};
    // The first entry that fits the player is used. An entry without profiles fits everybody.
    std::vector<TargetedOffers> GemBridgingOffers;
    FIELDS(LinkedGemIAP, CooldownInHours, LinkedOfferType, GemBridgingOffers)
};

// The offers of one campaign or event.
struct OfferSettings : AssetObject, IDynamicConfig {
    OfferList StageOffers;
    std::vector<struct TargetedOffers> TargetedOffers;  // the first entry that fits the player replaces StageOffers
    std::vector<struct TargetedOffers> StartingOffers;  // in addition, the offers of the first entry that fits
    std::vector<struct GemBridgeOffers> GemBridgeOffers;

    OfferList GetAllOffers(const OfferCohorts& cohorts) const;
    OfferList GetStartingAllOffers(const OfferCohorts& cohorts) const;
    OfferList GetNewGemBridgeOffer(const IAPData& linkedGemIAP, const OfferCohorts& cohorts) const;
    OfferList GetAllGemBridgeOffers(const OfferCohorts& cohorts) const;
    const struct GemBridgeOffers* TryGetGemBridge(const IAPData& linkedGemIAP) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

struct CohortedAvailableScheduleOffer {
    std::string ScheduledOfferID;  // the offer's id in the calendar
    Asset<OfferData> Offer;
    FIELDS(ScheduledOfferID, Offer)
};

// Says which offers the calendar's ids stand for. Players of different cohorts can get different offers.
struct CohortedScheduleOffers {
    OfferCohorts profiles;  // empty in the entry for all other players
    OfferList DefaultWeeklyRotatingOffers;
    std::vector<CohortedAvailableScheduleOffer> AvailableScheduledOffers;
    FIELDS(profiles, DefaultWeeklyRotatingOffers, AvailableScheduledOffers)
};

struct OfferCalendarData {
    std::string startTime;  // "31/12/24 23:59", in UTC
    std::string OfferID;    // the id of an offer, a ScheduledOfferID, or the WeeklyCalendarID
    int duration = 0;       // hours
    int repeatEveryHours = 0;
    FIELDS(startTime, OfferID, duration, repeatEveryHours)
};

struct GlobalOfferSettings : AssetObject {
    std::string WeeklyCalendarID;  // stands for the next offer of the weekly rotation
    float PushNotificationBufferTimeInMins = 0;
    float MinsToUseTimedOffers = 0;  // the last timed offer ends at least this long before its event or race
    std::vector<CohortedScheduleOffers> CohortedScheduleOffersList;
    std::vector<OfferCalendarData> AllScheduledOffers;
    std::vector<OfferTypes> OfferTypesOrder;   // the order of the types in the shop
    std::vector<OfferTypes> GemBridgingTypes;  // new offers of these types open no popup by themselves

    // Returns the first entry for one of these cohorts, otherwise the entry for all other players. Returns null, and
    // logs an error, when there is neither.
    const CohortedScheduleOffers* GetCohortedScheduleOffers(const OfferCohorts& cohorts) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

bool IsInAnyCohort(const OfferCohorts& profiles, const OfferCohorts& cohorts);
