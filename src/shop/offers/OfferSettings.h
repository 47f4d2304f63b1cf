#pragma once
#include "core/config/IDynamicConfig.h"
#include "shop/offers/OfferData.h"

struct CohortProfile;

// Which offers a player gets: by their progress in a campaign, and by the calendar.

using OfferList = std::vector<Asset<OfferData>>;
using OfferCohorts = std::vector<Asset<CohortProfile>>;

struct TargetedOffers {
    OfferCohorts profiles;  // for players in any of them
    OfferList StageOffers;
    FIELDS(profiles, StageOffers)
};

// What a player who lacks gems is offered in place of one gem pack.
struct GemBridgeOffers {
    Asset<IAPData> LinkedGemIAP;
    int CooldownInHours = 0;  // from the offer's start
    OfferTypes LinkedOfferType{};
    std::vector<TargetedOffers> GemBridgingOffers;  // the first that fits; one without profiles fits everybody
    FIELDS(LinkedGemIAP, CooldownInHours, LinkedOfferType, GemBridgingOffers)
};

// The offers of one campaign or event.
struct OfferSettings : AssetObject, IDynamicConfig {
    OfferList StageOffers;
    std::vector<struct TargetedOffers> TargetedOffers;  // the first that fits takes the place of StageOffers
    std::vector<struct TargetedOffers> StartingOffers;  // the first that fits is added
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
    std::string ScheduledOfferID;  // as the calendar calls it
    Asset<OfferData> Offer;
    FIELDS(ScheduledOfferID, Offer)
};

// What the calendar's ids mean for some players.
struct CohortedScheduleOffers {
    OfferCohorts profiles;  // none: for all others
    OfferList DefaultWeeklyRotatingOffers;
    std::vector<CohortedAvailableScheduleOffer> AvailableScheduledOffers;
    FIELDS(profiles, DefaultWeeklyRotatingOffers, AvailableScheduledOffers)
};

struct OfferCalendarData {
    std::string startTime;  // "31/12/24 23:59", in UTC
    std::string OfferID;    // of an offer, or a ScheduledOfferID, or the WeeklyCalendarID
    int duration = 0;       // hours
    int repeatEveryHours = 0;
    FIELDS(startTime, OfferID, duration, repeatEveryHours)
};

struct GlobalOfferSettings : AssetObject {
    std::string WeeklyCalendarID;  // stands for the next offer of the weekly rotation
    float PushNotificationBufferTimeInMins = 0;
    float MinsToUseTimedOffers = 0;  // those of an event or a race end so long before it
    std::vector<CohortedScheduleOffers> CohortedScheduleOffersList;
    std::vector<OfferCalendarData> AllScheduledOffers;
    std::vector<OfferTypes> OfferTypesOrder;   // in the shop
    std::vector<OfferTypes> GemBridgingTypes;  // their popups never open by themselves

    // The first entry for one of these cohorts, else that for all others; null when there is none, which is logged.
    const CohortedScheduleOffers* GetCohortedScheduleOffers(const OfferCohorts& cohorts) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};

bool IsInAnyCohort(const OfferCohorts& profiles, const OfferCohorts& cohorts);
