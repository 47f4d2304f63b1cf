#pragma once
#include "analytics/handlers/AnalyticsHandlers.h"

class MetaWumbleService;
class PlayerLevels;
struct ChestRewardContents;

// Reports what the player gets and pays: transactions, claims and chests.
class EconomyEvents : public AnalyticsHandlers {
public:
    EconomyEvents();

private:
    void Event_TransactionAnalyticEvent(const struct TransactionAnalyticEvent& transaction);
    void Event_ClaimAnalyticEvent(const struct ClaimAnalyticEvent& claim);
    void Event_GrantChestAnalyticEvent(const struct GrantChestAnalyticEvent& grant);
    Json RewardsOf(const ChestRewardContents& chest, bool forceMainCampaign) const;

    FromLevel<MetaWumbleService> _wumbles;
    Inject<PlayerLevels> _playerLevels;
};
