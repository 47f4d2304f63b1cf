#pragma once
#include <memory>
#include <string>

#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardResultsList.h"

class CampaignProgress;
class ConfigService;
class ICardInfo;
class IPlayerDataService;
class IRewardGrantingService;
class LocalLeaderboardService;
class LTEEnding;
class LTEService;
struct ActiveLTEData;
struct LTESettings;
struct RewardData;
struct SerializedRewardData;

// Grants the rewards that the player has earned in an event, and shows them on the reward screen.
class LTERewardPayout : public LivingObject {
public:
    // Grants the rewards for new flags. If the event is over, also pays out the rewards that are left in its quarry.
    void GrantAllLTEFlagRewards();
    void EndEvent();  // pays the prize for the player's rank, and removes the event from the save

private:
    void CollectFromQuarry(ActiveLTEData& record, const LTESettings& event);
    void BringPrizeHome(const SerializedRewardData& owed, const std::string& eventId);
    void Pay(std::shared_ptr<const RewardData> reward, double multiplier, RewardResultsList& paid);

    Inject<ICardInfo> _cards;
    Inject<ConfigService> _configService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<LTEEnding> _ending;
    Inject<LTEService> _lteService;
    Inject<LocalLeaderboardService> _leaderboard;
    InjectFromLevel<IRewardGrantingService> _rewardGranting;
};
