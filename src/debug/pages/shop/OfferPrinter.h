#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "shop/offers/OfferSettings.h"

class ActiveCampaign;
class CohortingService;
class ConfigService;
class ILTEService;
struct LTESettings;
struct OfferCalendarInfo;

// Logs how offers are set up, including their cohorts and when they appear in an event.
class OfferPrinter {
public:
    void FormatOfferDataForConsoleLog(const OfferData& offer) const;
    static void FormatAllIAPDataToLog(const IAPData& product);
    static void FormatChainOfferIAP(const IAPData& product);  // a short form of FormatAllIAPDataToLog
    void FormatGemBridgeOfferDataToConsole(const GemBridgeOffers& bridge) const;
    static void PrintCalendarEntry(const OfferCalendarInfo& slot);

    const LTESettings* EventBeingPlayed() const;  // null outside an event

private:
    std::string TryFindOfferCohort(const OfferData& offer) const;
    std::string TryFindLTEOfferTimeTrigger(const OfferData& offer) const;

    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    InjectFromLevel<ILTEService> _lteService;
};
