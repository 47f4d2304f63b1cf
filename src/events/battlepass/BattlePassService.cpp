#include "events/battlepass/BattlePassService.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/BattlePassMessages.h"
#include "level/api/MiningGameMessages.h"
#include "shop/purchases/IAPData.h"

BattlePassService::BattlePassService() : _settings(_configService->GetGlobalConfig<BattlePassSettings>()) {
    on(&BattlePassService::TakeSaveData);
    on([this](const GrantPremiumBattlePassEvent&) { UnlockPremiumBattlePass(); });
    // Register this after the obstacles' callback, so that the work in each step of offline progress is counted before
    // the season can end.
    on([this](const LevelStartedEvent&) {
        _timeService->AddBatchTick(callback(&BattlePassService::UpdateBattlePassState));
    });
}

void BattlePassService::TakeSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<BattlePassSaveData>();
    if (_saveData->BattlePassStarted && !FindTheme()) {
        logError("Invalid battle pass theme detected: {}", _saveData->BattlePassTheme);
        _saveData->BattlePassStarted = false;
        if (std::exchange(_saveData->IsPremium, false)) _saveData->HasPremiumToCome = true;
    }
    FollowCalendar();
    FindSeason();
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

void BattlePassService::FindSeason() {
    if (_state == BattlePassStates::Claim) return;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::BattlePass)) return;
    if (!_saveData->BattlePassStarted) return StartScheduledSeason();
    SetState(BattlePassStates::Active);
}

// Called by the level clock, so that points earned offline are counted before the season ends.
void BattlePassService::UpdateBattlePassState() {
    FindSeason();
    if (_state != BattlePassStates::Active || GetSecondsRemaining() >= 0) return;
    FollowCalendar();
    if (GetSecondsRemaining() < 0) MoveToClaimState();
    FindSeason();  // With a premium pass and nothing left to claim, the next season can start immediately.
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
    if (!GoOnWith(*season)) StartEvent(*season);
    if (!_saveData->IsPremium) _saveData->IsPremium = std::exchange(_saveData->HasPremiumToCome, false);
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

bool BattlePassService::HasRunAt(DateTime moment) const {
    return _state == BattlePassStates::Active && _saveData->BattlePassScheduleStartTimeStamp < moment.Ticks() &&
           moment.Ticks() <= _saveData->BattlePassEndDateTimestamp;
}

// Returns whether the previous season was running at `moment`. If that season ended while the player was in another
// level, this level may still have to simulate work from that time.
bool BattlePassService::HasSeasonBeforeRunAt(DateTime moment) const {
    if (_state != BattlePassStates::Active) return false;
    const BattlePassSeasonData& before = _saveData->SeasonBefore;
    return before.BattlePassScheduleStartTimeStamp < moment.Ticks() &&
           moment.Ticks() <= before.BattlePassEndDateTimestamp &&
           before.BattlePassEndDateTimestamp < _timeService->NowTicks();
}

void BattlePassService::StartEvent(const BattlePassScheduleItem& season) {
    ChangeSeason({.BattlePassTheme = season.EventThemeID,
                  .BattlePassEndDateTimestamp = season.EndTime.Ticks(),
                  .BattlePassScheduleStartTimeStamp = season.StartTime.Ticks(),
                  .BattlePassRealStartTimeStamp = _timeService->NowTicks()});
}

void BattlePassService::ChangeSeason(BattlePassSeasonData next) {
    BattlePassSaveData& pass = *_saveData;
    auto& wallet = _playerDataService->Section<AccountData>()->Currencies;
    const bool isFirst = pass.BattlePassTheme.empty();  // if so, any points were a gift, and count for this season
    if (const auto points = wallet.find(CurrencyTypes::BattlePassPoints); points != wallet.end() && !isFirst)
        pass.PointsKept = std::exchange(points->second, next.PointsKept);
    pass.SeasonBefore = pass;
    static_cast<BattlePassSeasonData&>(pass) = std::move(next);
    pass.BattlePassStarted = true;
}

// The next three functions correct the season after the device clock was wrong.

static bool IsOf(const BattlePassSeasonData& played, const BattlePassScheduleItem& season) {
    return played.BattlePassScheduleStartTimeStamp == season.StartTime.Ticks() &&
           played.BattlePassTheme == season.EventThemeID;
}

// Resumes `season` if the player has started it before. Starting it again would allow the player to claim its rewards
// twice. Returns false if the season is new. If the clock was ahead and the player bought premium for a later season,
// resumes that season instead.
bool BattlePassService::GoOnWith(const BattlePassScheduleItem& season) {
    if (!IsOf(*_saveData, season)) {
        const BattlePassSeasonData& before = _saveData->SeasonBefore;
        const bool isOwed = before.IsPremium && before.BattlePassEndDateTimestamp > season.EndTime.Ticks();
        if (!isOwed && !IsOf(before, season)) return false;
        ChangeSeason(BattlePassSeasonData(before));
    }
    _saveData->BattlePassStarted = true;
    _saveData->BattlePassEndDateTimestamp = season.EndTime.Ticks();
    return true;
}

// Updates the season's end date from the calendar. If a season has started too early because the clock was ahead, goes
// back to the previous season. Keeps the early season if only that one has premium, or if GoOnWith cannot resume the
// previous one. The early season then ends no later than the scheduled one.
void BattlePassService::FollowCalendar() {
    const std::optional<BattlePassScheduleItem> season = GetActiveSchedule();
    if (!season || !_saveData->BattlePassStarted) return;
    int64_t& end = _saveData->BattlePassEndDateTimestamp;
    if (IsOf(*_saveData, *season)) end = season->EndTime.Ticks();
    if (_saveData->BattlePassScheduleStartTimeStamp <= _timeService->NowTicks()) return;
    const bool isPaidFor = _saveData->IsPremium && !_saveData->SeasonBefore.IsPremium;
    if (!isPaidFor && GoOnWith(*season)) return publish(BattlePassUpdatedEvent());
    end = std::min(end, season->EndTime.Ticks());
}

void BattlePassService::MoveToClaimState() {
    SetState(BattlePassStates::Claim);
    OnSeasonOver();
    if (_saveData->IsPremium && !RewardStatus().HasUnclaimedRewards(true)) EndEvent();
}

void BattlePassService::EndEvent() {
    _saveData->BattlePassStarted = false;
    SetState(BattlePassStates::NoMoreEvents);
    publish(SaveGameEvent{.EndOfFrame = true, .Source = "BattlePassEnded"});
}

void BattlePassService::SetState(BattlePassStates state) {
    if (std::exchange(_state, state) != state) publish(BattlePassUpdatedEvent());
}

double BattlePassService::BattlePassCurrency() const {
    return _playerCurrencies->GetCurrency(CurrencyTypes::BattlePassPoints);
}

UnlockedTiers BattlePassService::GetUnlockedTiers(double points) const {
    return Theme().GetUnlockedTiers(points < 0 ? BattlePassCurrency() : points);
}

int BattlePassService::GetUnlockedBonusStages() const {
    return _saveData->BattlePassStarted ? GetUnlockedTiers().BonusStageCount : 0;
}

BattlePassRewardStatus BattlePassService::RewardStatus() const {
    return {Theme(), *_saveData, BattlePassCurrency(), HasVizeDozid()};
}

BattlePassRewardStatus BattlePassService::PreviousSeasonRewardStatus() const {
    BattlePassSeasonData& before = _saveData->SeasonBefore;
    return {_configService->NeedDynamicConfig<BattlePassThemeSettings>(before.BattlePassTheme), before,
            before.PointsKept, HasVizeDozid()};
}

bool BattlePassService::HasVizeDozid() const {
    return _systemUnlockingService->CheckIsUnlockedAtHome(SystemUnlockingTypes::VizeDozid);
}

void BattlePassService::UnlockPremiumBattlePass() {
    // Premium bought between two seasons counts for the next season. Start that season first, because starting it
    // clears IsPremium. If none can start yet, HasPremiumToCome remembers the purchase.
    if (!_saveData->BattlePassStarted) UpdateBattlePassState();
    _saveData->BattlePassSeenPremiumUnlock = false;
    _saveData->DareDiriLastSpawnTimestamp = 0;
    if (!_saveData->BattlePassStarted) {
        _saveData->HasPremiumToCome = true;
        return;
    }
    _saveData->IsPremium = true;
    publish(UnlockPremiumBattlePassEvent());
    publish(BattlePassItemsUpdated());
}

bool BattlePassService::SellsPremium() const {
    if (_state != BattlePassStates::Active || _saveData->IsPremium) return false;
    const bool hasEarned = GetUnlockedTiers().Steps() > 1;  // every player has the free tier
    return hasEarned || GetSecondsRemaining() >= 60 * _settings.LeastMinutesOfPremium;
}

DateTime BattlePassService::PremiumOfferBegins() const {
    const int64_t start = _saveData->BattlePassScheduleStartTimeStamp;
    if (start == 0) return {};
    const double length = double(_saveData->BattlePassEndDateTimestamp - start);
    return DateTime(start + int64_t(std::ceil(length * _settings.BattlePassOfferNormalizedTime)));
}

bool BattlePassService::IsPremiumOfferDue() const {
    return SellsPremium() && !_saveData->PremiumOfferEndTimeStamp && _timeService->Now() >= PremiumOfferBegins();
}

bool BattlePassService::StartPremiumOffer() {
    if (!IsPremiumOfferDue()) return false;
    const DateTime end = _timeService->Now() + TimeSpan::FromSeconds(_settings.BattlePassOfferDurationSeconds);
    _saveData->PremiumOfferEndTimeStamp = std::min(end.Ticks(), _saveData->BattlePassEndDateTimestamp);
    _saveData->IsPremiumOfferUnseen = true;
    publish(SaveGameEvent{.EndOfFrame = true});
    return true;
}

bool BattlePassService::HasUnseenOffer() const {
    return IsPremiumOfferDue() || (_saveData->IsPremiumOfferUnseen && OfferTimeRemaining().Ticks > 0 && SellsPremium());
}

void BattlePassService::NoteOfferSeen() {
    if (std::exchange(_saveData->IsPremiumOfferUnseen, false)) publish(SaveGameEvent{.Source = "PremiumOfferSeen"});
}

TimeSpan BattlePassService::OfferTimeRemaining() const {
    return {std::max<int64_t>(_saveData->PremiumOfferEndTimeStamp - _timeService->NowTicks(), 0)};
}

const IAPData& BattlePassService::PremiumProduct() const {
    return *(OfferTimeRemaining().Ticks > 0 ? Theme().PremiumDiscountIAPData : Theme().PremiumIAPData);
}
