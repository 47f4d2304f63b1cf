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

// Manages the campaign's income boosts. Each video extends a boost. For players who have removed ads, the boost is
// permanent. An expired boost stays in the save until all automated buildings have paid the income for its duration.
class IncomeBoostsService : public LivingObject, public IIncomeBoostsService {
public:
    IncomeBoostsService();
    const IncomeBoostSettings& Settings() const { return _settings; }

    double GetIncomeBoostMultiplier(IncomeBoostTypes type) const override;
    IncomeBoost GetLatestBoost(IncomeBoostTypes type) const override;
    bool IsBoostActive(IncomeBoostTypes type) const override;
    void FireEffectsIfBoostActive() const override;
    Saved<IncomeBoost> TryGetBoost(IncomeBoostTypes type) const;  // also returns an expired boost that is still saved
    Saved<IncomeBoost> AddBoost(IncomeBoostTypes type, double multiplier, int minutes, int maxMinutes,
                                bool fireBoostActivatedEvent);

    // These functions use the boost type from the settings.

    bool IsBoostActive() const;
    Saved<IncomeBoost> AddBoost();  // adds the time that one video gives
    // Returns the remaining seconds of the boost. For a permanent boost, this is the maximum that videos can give.
    int64_t GetWaitSeconds() const;
    TimeSpan TimeRemaining() const { return TimeSpan::FromSeconds(double(GetWaitSeconds())); }
    float TimeRemainingNormalised() const;
    // Videos are disabled while the boost has at least this many minutes left, because another one would add too
    // little.
    int DisabledTimeRangeMinutes() const;
    bool CanWatchAd() const { return GetWaitSeconds() < int64_t(DisabledTimeRangeMinutes()) * 60; }
    // Returns whether the remaining time is too close to the maximum for another video. Unlike CanWatchAd(), this
    // ignores the end of the event.
    bool IsFull() const;
    BoostStatesTypes CurrentBoostState() const;

private:
    Task<> OnUserLoggedIn();
    void CheckActiveBoosts();
    // Announces that the boost has started or ended, unless already announced. If ads are removed and no boost of this
    // type is saved, adds time to the permanent boost. For the type None, this happens at each level start. It changes
    // nothing, because the boost does not end while ads are removed.
    void Resolve(IncomeBoostTypes type);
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
    std::vector<IncomeBoostTypes> _activeBoosts;  // boosts whose end has not been announced yet
};
