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

// In the state Claim the season is over, and its last rewards wait to be taken or given up.
ENUM(BattlePassStates, NoMoreEvents, Active, Claim)

// The battle pass: seasons in which points unlock tiers with a free and a premium reward. This service begins and ends
// the seasons, and sells premium. The main campaign and all events share one pass. BattlePassPointPickups drops the
// points, BattlePassRewardPayout pays, GoldenDareDiriSpawner brings golden dare diris, and BattlePassPopups opens the
// popups.
class BattlePassService : public LivingObject {
public:
    BattlePassService();

    // These functions are about the season. Before the player's first season, FindTheme returns null, and the functions
    // that need the theme throw.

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
    Event<> OnSeasonOver;  // listeners now hand in the points that the player has not collected yet

    double BattlePassCurrency() const;
    UnlockedTiers GetUnlockedTiers(double points = -1) const;  // a negative number stands for the player's points
    int GetUnlockedBonusStages() const;
    BattlePassRewardStatus RewardStatus() const;
    BattlePassRewardStatus PreviousSeasonRewardStatus() const;

    // These functions are about premium. It is sold at a discount for a while in the second half of the season.

    bool IsActivePremium() const { return _state == BattlePassStates::Active && _saveData->IsPremium; }
    bool SellsPremium() const;
    DateTime PremiumOfferBegins() const;
    bool StartPremiumOffer();  // starts the offer if it is due; call this before a price is shown
    bool HasUnseenOffer() const;
    void NoteOfferSeen();
    TimeSpan OfferTimeRemaining() const;
    const IAPData& PremiumProduct() const;  // the product that is on sale now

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
    BattlePassStates _state = BattlePassStates::NoMoreEvents;  // not saved: each level finds it anew
    mutable const BattlePassThemeSettings* _theme = nullptr;   // the theme that was last found
    std::optional<UnrolledCalendar> _calendar;
    bool _hasMissedTheme = false;
};
