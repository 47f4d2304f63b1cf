#pragma once
#include <optional>

#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/Record.h"
#include "core/time/RepeatingCalendar.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "events/battlepass/BattlePassLadder.h"
#include "events/battlepass/BattlePassSettings.h"

class ConfigService;
class GameStateService;
class GetSaveDataEvent;
class IFTUEService;
class IPlayerDataService;
class ITimeService;
class PlayerCurrencies;
class SalesTurn;
class SystemUnlockingService;

// In Claim the season is over, and what it has left waits to be taken or given up.
ENUM(BattlePassStates, NoMoreEvents, Active, Claim)

// The battle pass: seasons in which points unlock tiers with a free and a premium reward. It begins and ends the
// seasons, sells premium, and says when its popups open by themselves. The main campaign and all events share one pass.
// BattlePassPointPickups drops the points, BattlePassClaims pays, BattlePassDareDiris brings the golden dare diris.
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

    double BattlePassCurrency() const;
    UnlockedTiers GetUnlockedTiers(double points = -1) const;  // negative: those of the player
    int GetUnlockedBonusStages() const;
    BattlePassLadder Ladder() const { return {Theme(), *_saveData, BattlePassCurrency()}; }

    // Premium, at a discount for a while from the middle of the season.
    bool IsActivePremium() const { return _state == BattlePassStates::Active && _saveData->IsPremium; }
    bool StartPremiumOffer();  // if it is due; whoever shows a price does this first
    void NoteOfferSeen() { _isOfferUnannounced = false; }
    TimeSpan OfferTimeRemaining() const;
    const IAPData& PremiumProduct() const;  // that is on sale just now

    // Popups that wait until the player is free, unless their season is gone by then.
    Task<> AutoShowStartPopup(bool force);
    Task<> AutoShowEndPopup();
    void AutoShowOnRankUp();  // unless the screen was seen lately
    void SetAutoShowTimer();
    void ShowForPlayer();  // who asks for it, and so need not be free

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void UpdateBattlePassState();
    void StartScheduledSeason();
    void OnClockSetBack();
    void FollowCalendar();
    bool GoOnWith(const BattlePassScheduleItem& season);
    void ChangeSeason(BattlePassSeasonData next);
    void SetState(BattlePassStates state);
    void MoveToClaimState();
    void ShowEndPopup();
    void ShowLastChance();
    Task<> OfferLastChance();
    void UnlockPremiumBattlePass();
    bool IsPremiumOfferDue() const;
    Task<bool> WaitUntilPlayerIsFree(bool toSell);

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlayerCurrencies> _playerCurrencies;
    Inject<GameStateService> _gameStateService;
    Inject<SalesTurn> _salesTurn;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<IFTUEService> _ftueService;
    const BattlePassSettings& _settings;
    Saved<BattlePassSaveData> _saveData;
    BattlePassStates _state = BattlePassStates::NoMoreEvents;  // not saved: each level finds it anew
    mutable const BattlePassThemeSettings* _theme = nullptr;   // the one that was last found
    std::optional<UnrolledCalendar> _calendar;
    int _seasonsEnded = 0;
    bool _isLevelLoaded = false, _hasMissedTheme = false, _isOfferUnannounced = false;
};
