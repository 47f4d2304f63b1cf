#pragma once
#include "analytics/handlers/AnalyticsReporter.h"

class CampaignProgress;
class MetaWumbleService;
struct ChestRewardContents;

// Reports transactions, claims and the contents of chests.
class EconomyAnalyticsReporter : public AnalyticsReporter {
public:
    EconomyAnalyticsReporter();

private:
    void Event_TransactionAnalyticEvent(const struct TransactionAnalyticEvent& transaction);
    void Event_ClaimAnalyticEvent(const struct ClaimAnalyticEvent& claim);
    void Event_GrantChestAnalyticEvent(const struct GrantChestAnalyticEvent& grant);
    Json RewardsOf(const ChestRewardContents& chest, bool forceMainCampaign) const;

    InjectFromLevel<MetaWumbleService> _wumbles;
    Inject<CampaignProgress> _campaignProgress;
};
