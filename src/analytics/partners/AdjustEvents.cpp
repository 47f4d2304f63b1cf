#include "analytics/partners/AdjustEvents.h"

#include "analytics/Guarded.h"
#include "analytics/api/AdAnalyticEvent.h"
#include "analytics/api/LTEAnalyticsUpdatedEvent.h"
#include "analytics/api/UpdateAdjustDetailsEvent.h"
#include "outside/Attribution.h"

CONTENT(AdjustEventTokens, MainCampaignCompletedIDs, LTEStarted, LTEClaimed, GenericUpdate)

AdjustEvents::AdjustEvents() {
    on([this](const AdjustAdRevenueEvent& paid) { AdjustTrackAdRevenue(paid.Ad); });
    on([this](const LTEStartedAnalyticEvent&) { AdjustEvent(_tokens->LTEStarted); });
    on([this](const LTEClaimedAnalyticEvent&) { AdjustEvent(_tokens->LTEClaimed); });
    on([this](const PlayerIdSentToAdjustEvent&) { AdjustEvent(_tokens->GenericUpdate); });
}

void AdjustEvents::AdjustStageCompletedEvent(int stage) {
    const auto& stages = _tokens->MainCampaignCompletedIDs;
    if (const auto token = stages.find(stage); token != stages.end()) AdjustEvent(token->second);
}

void AdjustEvents::AdjustEvent(const std::string& token) {
    if (Guarded("Adjust event", [&] { _attribution->TrackEvent(token); }))
        logInfo("Adjust Analytics Fired: \n{}", token);
}

void AdjustEvents::AdjustTrackAdRevenue(const AdInfo& ad) {
    Guarded("Adjust ad revenue", [&] {
        _attribution->TrackAdRevenue({.Source = "applovin_max_sdk",
                                      .Revenue = ad.Revenue,
                                      .Currency = "USD",
                                      .Network = ad.NetworkName,
                                      .Unit = ad.AdUnitIdentifier,
                                      .Placement = ad.Placement});
    });
}
