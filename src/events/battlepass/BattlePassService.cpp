#include "events/battlepass/BattlePassService.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/BattlePassMessages.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/GameStateService.h"
#include "shop/purchases/IAPData.h"
#include "tutorial/api/IFTUEService.h"

BattlePassService::BattlePassService() : _settings(_configService->GetGlobalConfig<BattlePassSettings>()) {
    on(&BattlePassService::TakeSaveData);
    on([this](const GrantPremiumBattlePassEvent&) { UnlockPremiumBattlePass(); });
    on([this](const LevelLoadedEvent&) { _isLevelLoaded = true; });
    _timeService->AddBatchTick(callback(&BattlePassService::UpdateBattlePassState));
}

void BattlePassService::TakeSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<BattlePassSaveData>();
    if (_saveData->BattlePassStarted && !FindTheme()) {
        logError("Invalid battle pass theme detected: {}", _saveData->BattlePassTheme);
        _saveData->BattlePassStarted = false;
    }
    UpdateBattlePassState();
}

const BattlePassThemeSettings* BattlePassService::FindTheme() const {
    if (!_saveData || _saveData->BattlePassTheme.empty()) return nullptr;
    if (!_theme || _theme->BattlePassThemeId != _saveData->BattlePassTheme)
        _theme = _configService->GetDynamicConfig<BattlePassThemeSettings>(_saveData->BattlePassTheme);
    return _theme;
}

const BattlePassThemeSettings& BattlePassService::Theme() const {
    if (const BattlePassThemeSettings* theme = FindTheme()) return *theme;
    throw Error("The battle pass has no theme");
}

// Seasons.

void BattlePassService::UpdateBattlePassState() {
    if (_state == BattlePassStates::Claim) return;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BattlePass)) return;
    if (!_saveData->BattlePassStarted) return StartScheduledSeason();
    SetState(BattlePassStates::Active);
    if (_timeService->NowTicks() > _saveData->BattlePassEndDateTimestamp) {
        SetState(BattlePassStates::Claim);
        MoveToClaimState();
    } else if (IsPremiumOfferDue() && _isLevelLoaded && _gameStateService->IsOnMainHudAndNotInteracting(true) &&
               _ftueService->HasCompletedFTUE(FTUESectionId::OnBattlePassFirstTime)) {  // who knows the pass
        StartPremiumOffer();
        publish(UIShowBattlePassPremiumUpsellPopupEvent());
    }
}

void BattlePassService::StartScheduledSeason() {
    const std::optional<BattlePassScheduleItem> season = GetActiveSchedule();
    if (!season) return SetState(BattlePassStates::NoMoreEvents);
    if (_state == BattlePassStates::Active) return;
    if (!_configService->GetDynamicConfig<BattlePassThemeSettings>(season->EventThemeID)) {
        if (!std::exchange(_hasMissedTheme, true))
            logError("Invalid battle pass theme detected: {}", season->EventThemeID);
        return;
    }
    StartEvent(*season);
    if (_ftueService->HasCompletedFTUE(FTUESectionId::OnBattlePassFirstTime)) run(AutoShowStartPopup(true));
    SetState(BattlePassStates::Active);
}

std::optional<BattlePassScheduleItem> BattlePassService::GetActiveSchedule() {
    if (_systemUnlockingService->CheckIsForceLocked(SystemUnlockingTypes::BattlePass)) return {};
    const std::vector<BattlePassScheduleItem>& items = _settings.ScheduleItems;
    const DateTime now = _timeService->Now();
    if (!_calendar || !_calendar->Covers(now)) {
        std::vector<CalendarEntry> entries;
        for (const auto& item : items) entries.push_back({entries.size(), item.StartTime, item.repeatEveryHours});
        _calendar = UnrollCalendar(entries, now);
        std::ranges::sort(_calendar->Dates, {}, &CalendarEntry::Index);
    }
    for (const CalendarEntry& date : _calendar->Dates) {
        const BattlePassScheduleItem& item = items[date.Index];
        const DateTime end = date.Start + (item.EndTime - item.StartTime);
        if (date.Start <= now && now <= end) return BattlePassScheduleItem{item.EventThemeID, date.Start, end};
    }
    return {};
}

double BattlePassService::GetSecondsRemaining() const {
    return TicksToSeconds(_saveData->BattlePassEndDateTimestamp - _timeService->NowTicks());
}

void BattlePassService::StartEvent(const BattlePassScheduleItem& season) {
    BattlePassSaveData& pass = *_saveData;
    pass.BattlePassStarted = true;
    pass.BattlePassTheme = season.EventThemeID;
    pass.BattlePassScheduleStartTimeStamp = season.StartTime.Ticks();
    pass.BattlePassEndDateTimestamp = season.EndTime.Ticks();
    pass.BattlePassRealStartTimeStamp = _timeService->NowTicks();
    pass.IsPremium = pass.BattlePassSeenPopup = false;
    pass.ClaimedRewardsStr = pass.ClaimedPremiumRewardsStr = "";
    pass.ClaimedBonusRewards = 0;
    pass.PremiumOfferEndTimeStamp = 0;
    pass.LastSeenPoints = 0;
    auto& wallet = _playerDataService->Section<AccountData>()->Currencies;
    if (const auto points = wallet.find(CurrencyTypes::BattlePassPoints); points != wallet.end()) points->second = 0;
}

void BattlePassService::MoveToClaimState() {
    publish(BattlePassSeasonOverEvent());
    if (!_saveData->IsPremium)
        run(AutoShowEndPopup());
    else if (Ladder().HasUnclaimedRewards(true))
        run(AutoShowStartPopup(true));
    else
        EndEvent();
}

void BattlePassService::EndEvent() {
    _saveData->BattlePassStarted = false;
    ++_seasonsEnded;
    SetState(BattlePassStates::NoMoreEvents);
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "BattlePassEnded"});
}

void BattlePassService::SetState(BattlePassStates state) {
    if (std::exchange(_state, state) != state) publish(BattlePassUpdatedEvent());
}

// Points.

double BattlePassService::BattlePassCurrency() const {
    return _playerDataService->GetCurrency(CurrencyTypes::BattlePassPoints);
}

UnlockedTiers BattlePassService::GetUnlockedTiers(double points) const {
    return Theme().GetUnlockedTiers(points < 0 ? BattlePassCurrency() : points);
}

int BattlePassService::GetUnlockedBonusStages() const {
    return _saveData->BattlePassStarted ? GetUnlockedTiers().BonusStageCount : 0;
}

// Premium.

void BattlePassService::UnlockPremiumBattlePass() {
    // An order that comes between two seasons is for the next, whose beginning would wipe it out.
    if (!_saveData->BattlePassStarted) UpdateBattlePassState();
    _saveData->BattlePassSeenPremiumUnlock = false;
    _saveData->IsPremium = true;
    _saveData->DareDiriLastSpawnTimestamp = 0;
    publish(UnlockPremiumBattlePassEvent());
    publish(BattlePassItemsUpdated());
}

bool BattlePassService::IsPremiumOfferDue() const {
    if (_state != BattlePassStates::Active || _saveData->IsPremium || _saveData->PremiumOfferEndTimeStamp) return false;
    const int64_t start = _saveData->BattlePassScheduleStartTimeStamp;
    const double wait = double(_saveData->BattlePassEndDateTimestamp - start) * _settings.BattlePassOfferNormalizedTime;
    return start == 0 || double(_timeService->NowTicks() - start) >= wait;
}

bool BattlePassService::StartPremiumOffer() {
    if (!IsPremiumOfferDue()) return false;
    const DateTime end = _timeService->Now() + TimeSpan::FromSeconds(_settings.BattlePassOfferDurationSeconds);
    _saveData->PremiumOfferEndTimeStamp = std::min(end.Ticks(), _saveData->BattlePassEndDateTimestamp);
    publish(SaveGameEvent{.EndOfFrame = true});
    return true;
}

TimeSpan BattlePassService::OfferTimeRemaining() const {
    return {std::max<int64_t>(_saveData->PremiumOfferEndTimeStamp - _timeService->NowTicks(), 0)};
}

const IAPData& BattlePassService::PremiumProduct() const {
    return *(OfferTimeRemaining().Ticks > 0 ? Theme().PremiumDiscountIAPData : Theme().PremiumIAPData);
}

// Popups that come by themselves.

Task<bool> BattlePassService::WaitUntilPlayerIsFree() {
    const int season = _seasonsEnded;
    co_await until([&] {
        return season != _seasonsEnded || (_isLevelLoaded && _gameStateService->IsOnMainHudAndNotInteracting(true));
    });
    co_return season == _seasonsEnded;
}

Task<> BattlePassService::AutoShowStartPopup(bool force) {
    if (!co_await WaitUntilPlayerIsFree()) co_return;
    const int64_t passed = (_timeService->NowTicks() - _saveData->LastAutoShowTimestamp) / TicksPerSecond;
    if (!force && passed < _settings.AutoShowCooldownSeconds) co_return;
    SetAutoShowTimer();
    publish(UIShowBattlePassPopupEvent());
}

Task<> BattlePassService::AutoShowEndPopup() {
    if (!co_await WaitUntilPlayerIsFree()) co_return;
    if (_saveData->IsPremium)  // an order may have come through meanwhile
        publish(UIShowBattlePassPopupEvent());
    else
        publish(UIShowBattlePassEndedPopupEvent());
}

void BattlePassService::AutoShowOnRankUp() {
    if (_settings.AutoShowOnRankUp) run(AutoShowStartPopup(false));
}

void BattlePassService::SetAutoShowTimer() { _saveData->LastAutoShowTimestamp = _timeService->NowTicks(); }
