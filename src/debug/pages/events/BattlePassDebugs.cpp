#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "debug/console/BaseDebugOptions.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "events/battlepass/GoldenDareDiriSpawner.h"

namespace {
// Debug page that starts and ends battle pass seasons, and changes their theme, timers, claims and points.
class BattlePassDebugs : public BaseDebugOptions {
public:
    BattlePassDebugs();

private:
    BattlePassSaveData& Pass() const { return _battlePassService->SaveData(); }
    std::vector<std::string> AllThemes() const;
    void SetTheme(const std::string& theme);
    void StepTheme(int direction);
    void StartEvent();
    void UnlockAllRewards();
    void SetFromNow(int64_t& stamp, double minutes) const;

    Inject<BattlePassService> _battlePassService;
    Inject<GoldenDareDiriSpawner> _dareDiris;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
    double _eventMinutes = 120;
    int _upgradeSeconds = 10;
};

BattlePassDebugs::BattlePassDebugs() {
    category("BattlePass");
    field("DebugEventDurationMinutes", _eventMinutes);
    field("BattlePassTheme", [this] { return Pass().BattlePassTheme; }, &BattlePassDebugs::SetTheme);
    button("NextTheme", [this] { StepTheme(1); });
    button("PreviousTheme", [this] { StepTheme(-1); });
    button("StartEvent", &BattlePassDebugs::StartEvent);
    button("EndEvent", [this] {  // also ends a season that the calendar has started
        Pass().BattlePassScheduleStartTimeStamp = Pass().BattlePassEndDateTimestamp = 0;
    });
    button("ResetDarediriCooldown", [this] { Pass().DareDiriLastSpawnTimestamp = 0; });
    button("ResetUpgradedDarediri", [this] { Pass().DareDiriReductionEndTimeStamp = 0; });
    field("DareDiriUpgradeSecondsToGive", _upgradeSeconds);
    button("GiveDareDiriUpgrade", [this] {
        Pass().DareDiriReductionEndTimeStamp = _timeService->NowTicks() + _upgradeSeconds * TicksPerSecond;
    });
    field(
        "UpgradedDarediriRemainingMinutes",
        [this] { return _dareDiris->DareDiriReductionRemaining().TotalSeconds() / 60; },
        [this](double minutes) {
            SetFromNow(Pass().DareDiriReductionEndTimeStamp, minutes);
            publish(BattlePassDareDiriReductionUpdatedEvent());
        });
    field(
        "PremiumDiscountRemainingMinutes",
        [this] { return _battlePassService->OfferTimeRemaining().TotalSeconds() / 60; },
        [this](double minutes) { SetFromNow(Pass().PremiumOfferEndTimeStamp, minutes); });
    button("ResetRewards", [this] {
        Pass().ClaimedRewardsStr = Pass().ClaimedPremiumRewardsStr = "";
        Pass().ClaimedBonusRewards = 0;
    });
    button("UnlockAllRewards", &BattlePassDebugs::UnlockAllRewards);
}

void BattlePassDebugs::SetFromNow(int64_t& stamp, double minutes) const {
    const DateTime now = _timeService->Now();
    if (StaysInCalendar(now, minutes * 60)) stamp = (now + TimeSpan::FromMinutes(minutes)).Ticks();
}

std::vector<std::string> BattlePassDebugs::AllThemes() const {
    std::vector<std::string> ids;
    for (const auto* theme : _configService->GetAllDynamicConfig<BattlePassThemeSettings>())
        ids.push_back(theme->BattlePassThemeId);
    std::ranges::sort(ids);
    return ids;
}

// Ignores unknown themes, because a running battle pass could not continue with one.
void BattlePassDebugs::SetTheme(const std::string& theme) {
    if (std::ranges::count(AllThemes(), theme)) Pass().BattlePassTheme = theme;
}

void BattlePassDebugs::StepTheme(int direction) {
    const std::vector<std::string> ids = AllThemes();
    if (ids.empty()) return;
    const auto saved = std::ranges::find(ids, Pass().BattlePassTheme);
    const int count = int(ids.size()), index = saved == ids.end() ? -1 : int(saved - ids.begin());
    Pass().BattlePassTheme = ids[size_t((index + direction + 2 * count) % count)];
}

void BattlePassDebugs::StartEvent() {
    const auto& schedule = _battlePassService->Settings().ScheduleItems;
    const bool hasTheme = _battlePassService->FindTheme();
    const DateTime now = _timeService->Now();
    const double minutes = std::max(_eventMinutes, 0.0);
    if ((!hasTheme && schedule.empty()) || !StaysInCalendar(now, minutes * 60)) return;
    publish(UnlockSystemEvent{SystemUnlockingTypes::BattlePass});
    _battlePassService->StartEvent(
        {hasTheme ? Pass().BattlePassTheme : schedule[0].EventThemeID, now, now + TimeSpan::FromMinutes(minutes)});
}

void BattlePassDebugs::UnlockAllRewards() {
    if (!Pass().BattlePassStarted) return;
    const BattlePassThemeSettings& theme = _battlePassService->Theme();
    const double missing =
        theme.GetTierRequiredPoints(theme.LastTier() + 1) - _battlePassService->BattlePassCurrency() + 1;
    if (missing > 0) publish(GrantCurrencyEvent{.Type = CurrencyTypes::BattlePassPoints, .Amount = missing});
}
}  // namespace

DEBUG_PAGE(BattlePassDebugs, Level)
