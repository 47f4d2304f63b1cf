#pragma once
#include "engine/base/scope.h"
#include "rewards/api/RewardResultsList.h"

class ActiveCampaign;
class AdjustEvents;
class ConfigService;
class FireBaseEvents;
class IPlayerDataService;
class LevelSimulation;
class PlayerLevels;
class TimeService;
class UnseenRewards;
struct GateOpenedEvent;

// Ends the level when its last gate opens: celebrates the end, and then starts a mini-game.
class LevelEnd : public Living {
public:
    LevelEnd();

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
    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<LevelSimulation> _simulation;
    Inject<TimeService> _timeService;
    Inject<UnseenRewards> _unseenRewards;
};
