#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class Doorkeeper;
class IPlayerDataService;
class ITimeService;
class LocalLeaderboardService;
class LTEOffers;
class LTEService;
class PlayerLevels;
struct AccountData;
struct CompletedFTUEEvent;

// Takes the player into an event's campaign and out again.
class LTEEntrance : public Living {
public:
    LTEEntrance();
    void StartOrEnterLTE();
    void ExitLTE();

private:
    bool StartLTEEvent();
    void EnterLTE();
    void SwitchCampaign(const std::string& campaignId);
    void ExplainFlagsOnce(const CompletedFTUEEvent& section);
    void AnnounceFlags();
    AccountData& Account() const;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<Doorkeeper> _doorkeeper;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<LTEService> _lteService;
    Inject<PlayerLevels> _playerLevels;
    Inject<LTEOffers> _offers;
    Inject<LocalLeaderboardService> _leaderboard;
};
