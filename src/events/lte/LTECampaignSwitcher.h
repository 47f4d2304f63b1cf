#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class IPlayerDataService;
class ITimeService;
class LocalLeaderboardService;
class LTEOffers;
class LTEService;
class NewsScheduler;
struct AccountData;
struct CompletedFTUEEvent;

// Switches between the main campaign and the campaign of an event.
class LTECampaignSwitcher : public LivingObject {
public:
    LTECampaignSwitcher();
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
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    Inject<LTEService> _lteService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<LTEOffers> _offers;
    Inject<LocalLeaderboardService> _leaderboard;
};
