#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"

class AbilityUtility;
class IPlayerDataService;
class IRewardGrantingService;
class IncomeGeneratorFactory;
class LTERewardPayout;
class MetaWumbleService;
class NewsScheduler;
class TollmarkPlayfabService;
class UnseenRewards;
class XsollaService;
struct SerializedRewardData;

// Grants what is due when a level starts: the starting bonus of a new level, gifts, web shop purchases, and any rewards
// that are still owed.
class LevelStartRewardGranter : public LivingObject {
public:
    LevelStartRewardGranter();
    void GrantStartingBonus(double secondsOfGold);

private:
    void BringWhatWaits(bool isInEvent);
    void ShowGift();
    void GrantMissingMiniGameRewards();
    void LetAbilitiesBegin(Task<>& showing);
    void GrantOwedReward(const SerializedRewardData& owed, RewardResultsList& given);

    Inject<AbilityUtility> _abilities;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<LTERewardPayout> _eventPayout;
    Inject<MetaWumbleService> _metaWumbleService;
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<UnseenRewards> _unseenRewards;
    Inject<XsollaService> _xsollaService;
};
