#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class GameStateService;
class IPlayerDataService;
class ITimeService;
class LocalLeaderboardService;
class LTEOffers;
class LTEService;
struct AccountData;
struct CompletedFTUEEvent;

// Takes the player into an event's campaign and out again, also when the time is up.
class LTEEntrance : public Living {
public:
    LTEEntrance();
    void StartOrEnterLTE();
    void ExitLTE();

private:
    bool StartLTEEvent();
    void EnterLTE();
    void SwitchCampaign(const std::string& campaignId);
    void LeadOutWhenOver();
    Task<> TryTriggerForceQuit();
    void ExplainFlagsOnce(const CompletedFTUEEvent& section);
    AccountData& Account() const;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<GameStateService> _gameStateService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<LTEService> _lteService;
    Inject<LTEOffers> _offers;
    Inject<LocalLeaderboardService> _leaderboard;
    Task<> _forcedExit;
};
