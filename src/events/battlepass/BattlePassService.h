#pragma once
#include <optional>

#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/Record.h"
#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "events/battlepass/BattlePassRewardStatus.h"
#include "events/battlepass/BattlePassSettings.h"

class ConfigService;
class GetSaveDataEvent;
class IPlayerDataService;
class ITimeService;
class PlayerCurrencies;
class SystemUnlockingService;

// Claim: the season is over, but its remaining rewards can still be claimed.
ENUM(BattlePassStates, NoMoreEvents, Active, Claim)

// Starts and ends the seasons of the battle pass, and sells the premium pass. In a season, points unlock tiers, each
// with free and premium rewards. The main campaign and all events share one pass.
//
// BattlePassPointPickups drops the points, BattlePassRewardPayout pays out the rewards, GoldenDareDiriSpawner spawns
// the golden bombs (dare diris), and BattlePassPopups opens the popups.
class BattlePassService : public LivingObject {
public:
    BattlePassService();

    // These functions are about the season. FindTheme returns null before the player's first season, and if the
    // season's theme no longer exists. Functions that need the theme then throw.

    BattlePassStates BattlePassState() const { return _state; }
    bool HasSaveData() const { return bool(_saveData); }
    BattlePassSaveData& SaveData() const { return *_saveData; }
    const BattlePassSettings& Settings() const { return _settings; }
    const BattlePassThemeSettings* FindTheme() const;
    const BattlePassThemeSettings& Theme() const;
    std::optional<BattlePassScheduleItem> GetActiveSchedule();
    double GetSecondsRemaining() const;  // negative once the season is over
    bool HasRunAt(DateTime moment) const;
    bool HasSeasonBeforeRunAt(DateTime moment) const;
    void StartEvent(const BattlePassScheduleItem& season);
    void EndEvent();       // unclaimed rewards are lost
    Event<> OnSeasonOver;  // raised when a season ends; listeners add the points that are still uncollected

    double BattlePassCurrency() const;
    UnlockedTiers GetUnlockedTiers(double points = -1) const;  // if negative, uses the player's current points
    int GetUnlockedBonusStages() const;
    BattlePassRewardStatus RewardStatus() const;
    BattlePassRewardStatus PreviousSeasonRewardStatus() const;

    // These functions are about the premium pass. Later in the season, it is discounted for a limited time.

    bool IsActivePremium() const { return _state == BattlePassStates::Active && _saveData->IsPremium; }
    bool SellsPremium() const;
    DateTime PremiumOfferBegins() const;
    bool StartPremiumOffer();  // starts the discount if it is due; call this before showing a price
    bool HasUnseenOffer() const;
    void NoteOfferSeen();
    TimeSpan OfferTimeRemaining() const;
    const IAPData& PremiumProduct() const;  // the product at its current price, regular or discounted

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void FindSeason();
    void UpdateBattlePassState();
    void StartScheduledSeason();
    void FollowCalendar();
    bool GoOnWith(const BattlePassScheduleItem& season);
    void ChangeSeason(BattlePassSeasonData next);
    void SetState(BattlePassStates state);
    void MoveToClaimState();
    void UnlockPremiumBattlePass();
    bool IsPremiumOfferDue() const;
    bool HasVizeDozid() const;

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<SystemUnlockingService> _systemUnlockingService;
    const BattlePassSettings& _settings;
    Saved<BattlePassSaveData> _saveData;
    BattlePassStates _state = BattlePassStates::NoMoreEvents;  // not saved; each level determines it again
    mutable const BattlePassThemeSettings* _theme = nullptr;   // cached by FindTheme
    std::optional<UnrolledCalendar> _calendar;
    bool _hasMissedTheme = false;
};
