#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"

class AbilityUtility;
class IPlayerDataService;
class IRewardGrantingService;
class IncomeGeneratorFactory;
class LTEPayment;
class MetaWumbleService;
class TollmarkPlayfabService;
class TollmarkUIPanelService;
class UnseenRewards;
class XsollaService;
struct SerializedRewardData;

// What the player is given when a level begins: the first gold of a new one, what has come from elsewhere since the
// last time, and what was owed when the program ended.
class LevelStartRewards : public Living {
public:
    void WelcomeToNewLevel(double secondsOfGold);
    Task<> ShowWhatWaits();  // at home
    Task<> ShowWebOrder();
    void ShowGift();
    void GrantMissingMiniGameRewards();
    Task<> LetAbilitiesBegin();  // those of a new level, and others that a kill has kept from their turn

private:
    void GrantOwedReward(const SerializedRewardData& owed, RewardResultsList& given);

    Inject<AbilityUtility> _abilities;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IRewardGrantingService> _rewardGrantingService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<LTEPayment> _eventPayment;
    Inject<MetaWumbleService> _metaWumbleService;
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<TollmarkUIPanelService> _panelService;
    Inject<UnseenRewards> _unseenRewards;
    Inject<XsollaService> _xsollaService;
};
