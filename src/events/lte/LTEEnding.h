#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/types/CurrencyTypes.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class ActiveCampaign;
class CampaignProgress;
class ConfigService;
class IPlayerDataService;
class ITimeService;
class LTECampaignSwitcher;
class LTERewardPayout;
class LTEService;
class NewsScheduler;

// Brings an event whose time is up to its end, wherever the player is. LTEProgress says how far the event is, and each
// state has its step:
//
//   ToSettle     The event's workers dug on alone until its end. The next level that begins is the event's quarry:
//                their work is counted behind the splash screen, and then the player goes home.
//   ToCollect    Rewards still lie in the event's quarry. The player gets them at home, or on asking for the results.
//   Won          The event's page shows the results, and pays the prize for the player's place.
//   Over         Nothing was won. LTEService forgets the event as soon as the player is at home.
//
// A player who is still in the event's quarry is first asked to go home.
class LTEEnding : public LivingObject {
public:
    LTEEnding();
    LTEProgress StepOf(const ActiveLTEData& event) const;  // only for an event whose time is up
    // Returns whether anything was won so far. The last work of the event's workers may add to that.
    bool HasWonSomething(const ActiveLTEData& event) const;

    void ChooseCampaign();    // decides whether the next level is the event's quarry
    bool LeaveEndedQuarry();  // called when a level is built; false if the player is to play it
    // Removes the rewards that lie in the event's quarry, and returns the currencies among them.
    CurrencyAmounts EmptyQuarry(ActiveLTEData& event) const;
    bool PrepareResults();  // if false, the event's page opens by itself once the results are known

private:
    bool HasWorkToSettle(const ActiveLTEData& event) const;
    CurrencyAmounts LeftInQuarry(const ActiveLTEData& event) const;
    void AskHome();
    Task<> SettleAndShowResults();

    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ITimeService> _timeService;
    InjectFromLevel<LTECampaignSwitcher> _campaignSwitcher;
    InjectFromLevel<LTERewardPayout> _payout;
    InjectFromLevel<LTEService> _events;
};
