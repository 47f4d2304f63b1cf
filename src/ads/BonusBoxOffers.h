#pragma once
#include "level/launcher/SpawnerController.h"

// Settles the offers of bonus boxes. As they have no popup yet, what a video would pay is given at once, and what costs
// gems is declined.
class BonusBoxOffers : public Living {
public:
    BonusBoxOffers() { on(&BonusBoxOffers::Settle); }

private:
    void Settle(const UIShowAdWatchBonusBoxPopupEvent& offer) {
        if (offer.BoxRewardType == BonusBoxRewardTypes::AdWatch)
            _spawnerController->PublishReward(*offer.RewardResults, RewardBoxTypes::None, offer.IsLimitedReward, false);
        _spawnerController->ResolveAdWatchPopup();
    }

    Inject<SpawnerController> _spawnerController;
};
