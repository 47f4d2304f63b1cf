#include "shop/offers/OfferSettings.h"

#include <algorithm>

#include "backend/cohorting/CohortProfile.h"
#include "core/time/DateTime.h"
#include "engine/base/log.h"
#include "shop/purchases/IAPData.h"

CONTENT(OfferSettings, StageOffers, TargetedOffers, StartingOffers, GemBridgeOffers)
CONTENT(GlobalOfferSettings, WeeklyCalendarID, PushNotificationBufferTimeInMins, MinsToUseTimedOffers,
        CohortedScheduleOffersList, AllScheduledOffers, OfferTypesOrder, GemBridgingTypes)

bool IsInAnyCohort(const OfferCohorts& profiles, const OfferCohorts& cohorts) {
    return std::ranges::find_first_of(profiles, cohorts) != profiles.end();
}

static const OfferList* FirstTargeted(const std::vector<TargetedOffers>& all, const OfferCohorts& cohorts) {
    for (const TargetedOffers& targeted : all) {
        if (IsInAnyCohort(targeted.profiles, cohorts)) return &targeted.StageOffers;
    }
    return nullptr;
}

static void AppendOffers(OfferList& offers, const OfferList& more) {
    offers.insert(offers.end(), more.begin(), more.end());
}

OfferList OfferSettings::GetAllOffers(const OfferCohorts& cohorts) const {
    const OfferList* targeted = FirstTargeted(TargetedOffers, cohorts);
    OfferList offers = targeted ? *targeted : StageOffers;
    AppendOffers(offers, GetStartingAllOffers(cohorts));
    return offers;
}

OfferList OfferSettings::GetStartingAllOffers(const OfferCohorts& cohorts) const {
    const OfferList* targeted = FirstTargeted(StartingOffers, cohorts);
    return targeted ? *targeted : OfferList();
}

const GemBridgeOffers* OfferSettings::TryGetGemBridge(const IAPData& linkedGemIAP) const {
    for (const auto& bridge : GemBridgeOffers) {
        if (bridge.LinkedGemIAP.get() == &linkedGemIAP) return &bridge;
    }
    return nullptr;
}

OfferList OfferSettings::GetNewGemBridgeOffer(const IAPData& linkedGemIAP, const OfferCohorts& cohorts) const {
    const auto* bridge = TryGetGemBridge(linkedGemIAP);
    if (!bridge) return {};
    for (const auto& targeted : bridge->GemBridgingOffers) {
        if (targeted.profiles.empty() || IsInAnyCohort(targeted.profiles, cohorts)) return targeted.StageOffers;
    }
    return {};
}

OfferList OfferSettings::GetAllGemBridgeOffers(const OfferCohorts& cohorts) const {
    OfferList offers;
    for (const auto& bridge : GemBridgeOffers) {
        if (bridge.LinkedGemIAP) AppendOffers(offers, GetNewGemBridgeOffer(*bridge.LinkedGemIAP, cohorts));
    }
    return offers;
}

void OfferSettings::Loaded(const Json& json, FieldReader& reader) {
    OfferList all = StageOffers;
    for (const auto& targeted : TargetedOffers) AppendOffers(all, targeted.StageOffers);
    for (const auto& targeted : StartingOffers) AppendOffers(all, targeted.StageOffers);
    for (const auto& bridge : GemBridgeOffers) {
        if (!bridge.LinkedGemIAP) reader.error(json, "a gem bridge needs its LinkedGemIAP");
        for (const auto& targeted : bridge.GemBridgingOffers) {
            AppendOffers(all, targeted.StageOffers);
            for (const Asset<OfferData>& offer : targeted.StageOffers) {
                if (offer && offer->OfferType != bridge.LinkedOfferType)
                    reader.error(json, format("'{}' is not of its bridge's LinkedOfferType", offer.name()));
            }
        }
    }
    for (const Asset<OfferData>& offer : all) {
        if (!offer)
            reader.error(json, format("'{}' is no offer", offer.name()));
        else if (!offer->IsTimed && !offer->IsOneTimePopup && !offer->IsTiedToLTE)
            reader.error(json, format("'{}' has no end: it must be timed or a one-time popup", offer.name()));
    }
}

const CohortedScheduleOffers* GlobalOfferSettings::GetCohortedScheduleOffers(const OfferCohorts& cohorts) const {
    const CohortedScheduleOffers* forAll = nullptr;
    for (const CohortedScheduleOffers& variant : CohortedScheduleOffersList) {
        if (IsInAnyCohort(variant.profiles, cohorts)) return &variant;
        if (variant.profiles.empty()) forAll = &variant;
    }
    if (!forAll) logError("Could not find any Global cohorted schedule offers");
    return forAll;
}

// Returns all offers that a calendar id can refer to for players of this variant.
static OfferList OffersOfCalendarID(const GlobalOfferSettings& settings, const CohortedScheduleOffers& variant,
                                    const std::string& id) {
    if (id == settings.WeeklyCalendarID) return variant.DefaultWeeklyRotatingOffers;
    for (const CohortedAvailableScheduleOffer& available : variant.AvailableScheduledOffers) {
        if (available.ScheduledOfferID == id) return {available.Offer};
    }
    return {OfferData::Find(id)};
}

void GlobalOfferSettings::Loaded(const Json& json, FieldReader& reader) {
    if (std::ranges::count_if(CohortedScheduleOffersList, [](const auto& each) { return each.profiles.empty(); }) != 1)
        reader.error(json, "CohortedScheduleOffersList needs one entry without profiles, for all others");
    for (const OfferCalendarData& entry : AllScheduledOffers) {
        const auto refuse = [&](std::string_view why) {
            reader.error(json, format("'{}' in the calendar {}", entry.OfferID, why));
        };
        std::string_view rest = entry.startTime;
        DateTime start;
        if (!DateTime::Take(rest, "dd/MM/yy HH:mm", start)) refuse("needs a startTime like 31/12/24 23:59");
        if (entry.repeatEveryHours > 0 && entry.duration > entry.repeatEveryHours) refuse("overlaps itself");
        for (const CohortedScheduleOffers& variant : CohortedScheduleOffersList) {
            const OfferList offers = OffersOfCalendarID(*this, variant, entry.OfferID);
            if (offers.empty() || !std::ranges::all_of(offers, [](const auto& offer) { return bool(offer); }))
                refuse("names no offer");
            else if (std::ranges::any_of(offers, [](const auto& offer) { return offer->IsOneTimePopup; }))
                refuse("is a one-time popup, which would come again and again");
        }
    }
}
