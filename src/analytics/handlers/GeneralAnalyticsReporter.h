#pragma once
#include <map>

#include "analytics/handlers/AnalyticsReporter.h"
#include "core/time/DateTime.h"

class TollmarkPlayfabService;

// Reports startup steps, consent, ads, the tutorial, mini-games, settings and more.
class GeneralAnalyticsReporter : public AnalyticsReporter {
public:
    GeneralAnalyticsReporter();

private:
    void Event_SDKInitialisationAnalyticEvent(const struct SDKInitialisationAnalyticEvent& start);
    void Event_DataComplianceModifiedAnalyticEvent(const struct DataComplianceModifiedAnalyticEvent& decision);
    void Event_AdAnalyticEvent(const struct AdAnalyticEvent& ad);
    void Event_FTUEAnalyticEvent(const struct FTUEAnalyticEvent& step);
    void Event_MiniGameAnalyticEvent(const struct MiniGameAnalyticsEvent& game);
    void Event_SettingsModificationAnalyticEvent(const struct SettingsModificationAnalyticEvent& change);
    void Event_AccountLinkEvent(const struct AccountLinkEvent& link);
    void Event_StagedOfferUpdatedEvent(const struct StagedOfferUpdatedEvent& offer);
    void Event_ConsumableEvent(const struct ConsumableAnalyticEvent& use);

    Inject<TollmarkPlayfabService> _playfabService;
    InjectFromLevel<IncomeGeneratorFactory> _incomeGenerators;  // null outside levels
    std::map<std::string, int64_t> _adBarterCountDict;          // ads started today in this session, by placement
    DateTime _lastAdEventDay;
};
