#pragma once
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"

struct IAPData;

// The game's side of the web shop. It lives as long as a level.
class XsollaService : public Living {
public:
    bool IsAvailable() const;

    // Leads to the page on which the product is paid. It goes on if the task is ended, and never grants.
    Task<> BuyOnXsolla(const IAPData& data, std::string source);
    Task<bool> CheckHasRewardToClaim(bool refetch);  // opens the popup if there is
    // Grants one unit of each thing that was bought, for the reward screen to show; empty when there is nothing.
    RewardResultsList ClaimAnyPendingPurchases();

    void ResetXsollaPopups();  // a reminder that waits is dropped
};
