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

// Pays what the player has earned in an event, and shows the rewards in the main game.
class LTERewardPayout : public LivingObject {
public:
    // Pays what flags have earned since the last time, and what lies in the quarry of an event that is over.
    void GrantAllLTEFlagRewards();
    void EndEvent();  // pays the prize for the player's place, and removes the event from the save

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
