#pragma once
#include "ads/api/IIncomeBoostsService.h"
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class CampaignProgress;
class IAdsService;
class ITimeService;
struct CampaignData;
struct IncomeBoostSettings;

ENUM(BoostStatesTypes, Inactive, Active, MaxedOut)

// Keeps the campaign's boosts of the income. Each video adds time to a boost. For players who have removed the ads, the
// boost never ends. Each tick of the level announces the boosts that have just ended. A boost that has ended stays in
// the save until the buildings have paid the income of its time.
class IncomeBoostsService : public LivingObject, public IIncomeBoostsService {
public:
    IncomeBoostsService();
    const IncomeBoostSettings& Settings() const { return _settings; }

    double GetIncomeBoostMultiplier(IncomeBoostTypes type) const override;
    IncomeBoost GetLatestBoost(IncomeBoostTypes type) const override;
    bool IsBoostActive(IncomeBoostTypes type) const override;
    void FireEffectsIfBoostActive() const override;
    Saved<IncomeBoost> TryGetBoost(IncomeBoostTypes type) const;  // also returns an ended boost that is still saved
    Saved<IncomeBoost> AddBoost(IncomeBoostTypes type, double multiplier, int minutes, int maxMinutes,
                                bool fireBoostActivatedEvent);

    // These functions are about the boost that the settings name.

    bool IsBoostActive() const;
    Saved<IncomeBoost> AddBoost();  // adds the time that one video gives
    // Returns the seconds until the boost ends. For an endless boost, returns the most that videos can give.
    int64_t GetWaitSeconds() const;
    TimeSpan TimeRemaining() const { return TimeSpan::FromSeconds(double(GetWaitSeconds())); }
    float TimeRemainingNormalised() const;
    // Returns a limit in minutes: while the boost still lasts that long or longer, a video would add too little time.
    int DisabledTimeRangeMinutes() const;
    bool CanWatchAd() const { return GetWaitSeconds() < int64_t(DisabledTimeRangeMinutes()) * 60; }
    // Tells whether the boost already lasts too long for another video. CanWatchAd() is also false when the event ends
    // too soon.
    bool IsFull() const;
    BoostStatesTypes CurrentBoostState() const;

private:
    Task<> OnUserLoggedIn();
    void CheckActiveBoosts();
    void Resolve(IncomeBoostTypes type);  // announces that the boost has begun or ended, if nobody was told yet
    void LimitToVideos() const;
    void AddPermanentBoost();
    void AnnounceActivated(const char* finder, const Saved<IncomeBoost>& boost) const;
    void AnnounceDeactivated(IncomeBoostTypes type, const Saved<IncomeBoost>& boost) const;
    bool IsListed(IncomeBoostTypes type) const;

    Inject<Scope> _scope;
    Inject<ITimeService> _timeService;
    Inject<IAdsService> _adsService;
    Inject<CampaignProgress> _campaignProgress;
    const IncomeBoostSettings& _settings;
    Saved<CampaignData> _campaignData;
    std::vector<IncomeBoostTypes> _activeBoosts;  // boosts whose end is still to be announced
};
