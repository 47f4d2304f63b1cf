#pragma once
#include "engine/base/scope.h"
#include "rewards/api/RewardResultsList.h"

class ActiveCampaign;
class AdjustEvents;
class CampaignProgress;
class ConfigService;
class FireBaseEvents;
class IPlayerDataService;
class LevelSimulatorAdapter;
class TimeService;
class UnseenRewards;
struct GateOpenedEvent;

// Ends the level when its last gate opens: plays the celebration, then starts a mini-game.
class LevelCompletion : public LivingObject {
public:
    LevelCompletion();

private:
    void OnGateOpened(const GateOpenedEvent& gate);
    void Celebrate();
    void ReportStage();
    void CompleteLevel();

    bool _isPlaying = false;  // true from the level's start until its celebration
    RewardResultsList _wonAtLastGate;
    Inject<AdjustEvents> _adjustEvents;
    Inject<ConfigService> _configService;
    Inject<FireBaseEvents> _fireBaseEvents;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<LevelSimulatorAdapter> _simulatorAdapter;
    Inject<TimeService> _timeService;
    Inject<UnseenRewards> _unseenRewards;
};
