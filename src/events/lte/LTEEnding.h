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

// Wraps up an event whose time is up, wherever the player is. LTEProgress is the current step:
//
//   ToSettle     The event's workers kept digging offline until it ended. The next level to start is the event's quarry
//                (its level): their work is simulated behind the splash screen. Then the main campaign resumes.
//   ToCollect    There are still rewards in the event's quarry. The player gets them in the main campaign.
//   Won          The event's page shows the results, and pays the prize for the player's rank.
//   Over         Nothing was won, or the event is no longer in the calendar. LTEService deletes the event's record once
//                the player is in the main campaign.
//
// A player who is still in the event's quarry is first asked to leave.
class LTEEnding : public LivingObject {
public:
    LTEEnding();
    LTEProgress StepOf(const ActiveLTEData& event) const;  // only for an event whose time is up
    // Returns whether the player has won anything so far. Offline work that has not been simulated yet may add to that.
    bool HasWonSomething(const ActiveLTEData& event) const;

    void ChooseCampaign();    // selects the main campaign or the event's quarry for the next level
    bool LeaveEndedQuarry();  // called when a level is built; returns false if the player stays in the level
    // Removes the rewards that are left in the event's quarry, and returns the currencies among them.
    CurrencyAmounts EmptyQuarry(ActiveLTEData& event) const;
    bool PrepareResults();  // if false, the event's page opens automatically once the results are ready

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
