#pragma once
#include "ads/api/IIncomeBoostsService.h"
#include "core/time/TimeSpan.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class IAdsService;
class ITimeService;
class PlayerLevels;
struct CampaignData;
struct IncomeBoostSettings;

ENUM(BoostStatesTypes, Inactive, Active, MaxedOut)

// Keeps the campaign's boosts of the income. Videos add time to one; a player without advertisements has it for good.
// Each tick of the level announces what has begun or ended. A boost that has ended stays in the save until the
// buildings have been paid for it.
class IncomeBoostsService : public Living, public IIncomeBoostsService {
public:
    IncomeBoostsService();
    const IncomeBoostSettings& Settings() const { return _settings; }

    double GetIncomeBoostMultiplier(IncomeBoostTypes type) const override;
    IncomeBoost GetLatestBoost(IncomeBoostTypes type) const override;
    bool IsBoostActive(IncomeBoostTypes type) const override;
    void FireEffectsIfBoostActive() const override;
    Saved<IncomeBoost> TryGetBoost(IncomeBoostTypes type) const;  // also one that is over, for a moment
    Saved<IncomeBoost> AddBoost(IncomeBoostTypes type, double multiplier, int minutes, int maxMinutes,
                                bool fireBoostActivatedEvent);

    // The boost of the settings.
    bool IsBoostActive() const;
    Saved<IncomeBoost> AddBoost();   // what one video gives
    int64_t GetWaitSeconds() const;  // until the boost ends
    TimeSpan TimeRemaining() const { return TimeSpan::FromSeconds(double(GetWaitSeconds())); }
    float TimeRemainingNormalised() const;
    int DisabledTimeRangeMinutes() const;  // with so many left, a video would add too little
    bool CanWatchAd() const { return GetWaitSeconds() < int64_t(DisabledTimeRangeMinutes()) * 60; }
    bool IsFull() const;  // if not, and no video can be watched, the event ends too soon for one
    BoostStatesTypes CurrentBoostState() const;

private:
    Task<> OnUserLoggedIn();
    void CheckActiveBoosts();
    void Resolve(IncomeBoostTypes type);  // announces a beginning or an end that it finds
    void LimitToVideos() const;
    void AddPermanentBoost();
    void AnnounceActivated(const char* finder, const Saved<IncomeBoost>& boost) const;
    void AnnounceDeactivated(IncomeBoostTypes type, const Saved<IncomeBoost>& boost) const;
    bool IsListed(IncomeBoostTypes type) const;

    Inject<Scope> _scope;
    Inject<ITimeService> _timeService;
    Inject<IAdsService> _adsService;
    Inject<PlayerLevels> _playerLevels;
    const IncomeBoostSettings& _settings;
    Saved<CampaignData> _campaignData;
    std::vector<IncomeBoostTypes> _activeBoosts;  // that were announced
};
