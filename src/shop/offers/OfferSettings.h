#pragma once
#include "core/config/IDynamicConfig.h"
#include "shop/offers/OfferData.h"

struct CohortProfile;

// The settings in this file define which offers a player gets, based on campaign progress and the calendar.

using OfferList = std::vector<Asset<OfferData>>;
using OfferCohorts = std::vector<Asset<CohortProfile>>;

struct TargetedOffers {
    OfferCohorts profiles;  // the player must be in one of these cohorts
    OfferList StageOffers;
    FIELDS(profiles, StageOffers)
};

// Special offers for a player who is short of gems. If LinkedGemIAP is the smallest gem pack that covers the shortfall,
// one of these offers can be shown next to it.
struct GemBridgeOffers {
    Asset<IAPData> LinkedGemIAP;
    int CooldownInHours = 0;  // counted from the offer's start
    OfferTypes LinkedOfferType{};
    // The first entry that matches the player's cohorts is used. An entry without profiles matches everyone.
    std::vector<TargetedOffers> GemBridgingOffers;
    FIELDS(LinkedGemIAP, CooldownInHours, LinkedOfferType, GemBridgingOffers)
};

// The offers of one campaign or event.
struct OfferSettings : AssetObject, IDynamicConfig {
    OfferList StageOffers;
    std::vector<struct TargetedOffers> TargetedOffers;  // the first entry that matches the player replaces StageOffers
    std::vector<struct TargetedOffers> StartingOffers;  // the offers of the first matching entry are added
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

// Maps calendar ids to offers, for players in certain cohorts.
struct CohortedScheduleOffers {
    OfferCohorts profiles;  // empty in the default entry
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
    std::string WeeklyCalendarID;  // placeholder in the calendar for the next weekly offer
    float PushNotificationBufferTimeInMins = 0;
    float MinsToUseTimedOffers = 0;  // the last timed offer ends at least this long before its event or race ends
    std::vector<CohortedScheduleOffers> CohortedScheduleOffersList;
    std::vector<OfferCalendarData> AllScheduledOffers;
    std::vector<OfferTypes> OfferTypesOrder;  // display order of offer types in the shop
    // Offers of these types are not listed in the shop. New ones do not open their popup automatically.
    std::vector<OfferTypes> GemBridgingTypes;

    // Returns the first entry that matches one of these cohorts, otherwise the default entry. If there is neither, logs
    // an error and returns null.
    const CohortedScheduleOffers* GetCohortedScheduleOffers(const OfferCohorts& cohorts) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

bool IsInAnyCohort(const OfferCohorts& profiles, const OfferCohorts& cohorts);
