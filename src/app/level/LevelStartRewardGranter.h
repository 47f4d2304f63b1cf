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

// Hands out what is due when a level begins: the first gold of a new level, gifts and purchases from the web shop that
// have arrived since the last time, and rewards that were still owed when the program ended.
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
