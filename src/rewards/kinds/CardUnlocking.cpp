// The step of the reward screen that shows a card being unlocked.
#include "rewards/kinds/RewardKind.h"

std::shared_ptr<CardUnlockingRewardResults> CardUnlockingRewardResults::Of(std::string cardID) {
    auto results = MakeResults<CardUnlockingRewardResults>(std::make_shared<RewardCardUnlocking>());
    results->CardID = std::move(cardID);
    return results;
}

static const DisplayableRewardKind<RewardCardUnlocking, CardUnlockingRewardResults> cardUnlockingKind;
