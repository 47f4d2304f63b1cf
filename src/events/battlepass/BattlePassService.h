#pragma once
#include <optional>

#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/Record.h"
#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/battlepass/BattlePassSettings.h"
#include "events/battlepass/BattlePassThemeSettings.h"
#include "rewards/api/RewardResults.h"

class ConfigService;
class DareDirisFactory;
class GameStateService;
class GetSaveDataEvent;
class IFTUEService;
class IGridStateInfoProvider;
class IPlayerDataService;
class IRewardGrantingService;
class ITimeService;
class LevelCurrencyFactory;
class SystemUnlockingService;
struct ObstacleDamagedEvent;
struct RequestLevelObjectVisualsEvent;

// In Claim the season is over, and what it has left waits to be taken or given up.
ENUM(BattlePassStates, NoMoreEvents, Active, Claim)

// A cell of the ladder that was reached.
struct BattlePassEntry {
    bool IsPremiumEntry = false, IsBonusEntry = false;
    int TierIndex = 0;  // bonus stages count from 0 again
    std::vector<RewardHolder> EntryRewards;
};

// The battle pass: seasons in which damaged obstacles drop points, and points unlock tiers with a free and a premium
// reward. It begins and ends the seasons, pays the claims, and says when its popups open by themselves. The main
// campaign and all events share one pass.
class BattlePassService : public Living {
public:
    BattlePassService();

    // The season. Without one that is started, there is no theme and nothing that depends on it.
    BattlePassStates BattlePassState() const { return _state; }
    bool HasSaveData() const { return bool(_saveData); }
    BattlePassSaveData& SaveData() const { return *_saveData; }
    const BattlePassSettings& Settings() const { return _settings; }
    const BattlePassThemeSettings* FindTheme() const;
    const BattlePassThemeSettings& Theme() const;
    std::optional<BattlePassScheduleItem> GetActiveSchedule();
    double GetSecondsRemaining() const;  // negative once it is over
    void StartEvent(const BattlePassScheduleItem& season);
    void EndEvent();  // what is unclaimed is lost

    // The ladder; see BattlePassClaims.cpp.
    double BattlePassCurrency() const;
    UnlockedTiers GetUnlockedTiers(double points = -1) const;  // negative: those of the player
    int GetUnlockedBonusStages() const;
    std::vector<RewardHolder> GetRewards(int tier, bool premium) const;
    bool IsRewardClaimed(int tier, bool premium) const;
    bool HasUnclaimedRewards(bool ignorePremiumStatus) const;
    std::vector<BattlePassEntry> GetAllUnclaimedTiersAndRewards() const;
    // Each pays in one save and presents what it paid. False when nothing was due.
    bool ClaimTier(int tier, bool premium, Callback<> afterwards = {});
    bool ClaimBonus(Callback<> afterwards = {});
    bool ClaimAllAndEnd();  // for the owner of premium, once the season is over
    // Where a claim comes from, for analytics: "BattlePass|theme|detail".
    struct ClaimAnalyticEvent ClaimReport(std::string_view detail, std::initializer_list<Json::Member> subject) const;

    // Premium, at a discount for a while from the middle of the season.
    bool StartPremiumOffer();  // if it is due
    TimeSpan OfferTimeRemaining() const;
    const IAPData& PremiumProduct() const;  // that is on sale just now

    // Popups that wait until the player is free, unless their season is gone by then.
    Task<> AutoShowStartPopup(bool force);
    Task<> AutoShowEndPopup();
    void AutoShowOnRankUp();  // unless the screen was seen lately
    void SetAutoShowTimer();

    // The golden dare diri; see BattlePassDareDiris.cpp.
    bool HasDareDiris() const;  // with premium, or while a reduction runs
    TimeSpan DareDiriReductionRemaining() const;
    bool IsDareDiriBoosted() const;  // only premium has the shorter cool-down
    float DareDiriProgress() const;  // of the cool-down; 1: one is ready
    void SpawnDareDiri();
    void GainDareDiriReduction(float minutes);  // on top of those that are left

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void UpdateBattlePassState();
    void StartScheduledSeason();
    void SetState(BattlePassStates state);
    void MoveToClaimState();
    void UnlockPremiumBattlePass();
    bool IsPremiumOfferDue() const;
    bool IsActivePremium() const { return _state == BattlePassStates::Active && _saveData->IsPremium; }
    Task<bool> WaitUntilPlayerIsFree();

    // Points; see BattlePassPoints.cpp.
    void ObstacleDamaged(const ObstacleDamagedEvent& damage);
    void DropPoints(double points, GridVector near);
    void RequestDefaultLevelCurrencyVisualsEvent(const RequestLevelObjectVisualsEvent& request);
    void OnLevelLoaded();
    void CollectLevelCurrency();
    double CleanupLevelCurrency();

    bool Pay(const std::vector<BattlePassEntry>& entries, bool premiumLook, Callback<> afterwards);
    void SendClaimAnalytics(const BattlePassEntry& entry) const;

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<GameStateService> _gameStateService;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<IFTUEService> _ftueService;
    Inject<IGridStateInfoProvider> _gridStateInfoProvider;
    Inject<LevelCurrencyFactory> _levelCurrencyFactory;
    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<IRewardGrantingService> _rewardGrantingService;
    const BattlePassSettings& _settings;
    Saved<BattlePassSaveData> _saveData;
    BattlePassStates _state = BattlePassStates::NoMoreEvents;  // not saved: each level finds it anew
    mutable const BattlePassThemeSettings* _theme = nullptr;   // the one that was last found
    std::optional<UnrolledCalendar> _calendar;
    int _seasonsEnded = 0;
    bool _isLevelLoaded = false, _hasMissedTheme = false;
};
