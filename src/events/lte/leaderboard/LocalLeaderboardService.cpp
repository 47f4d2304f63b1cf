#include "events/lte/leaderboard/LocalLeaderboardService.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "core/util/Random.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "events/api/LeaderboardMessages.h"
#include "events/lte/LTEService.h"
#include "level/api/LevelMessages.h"

static constexpr int ShortestRefreshSeconds = 2;

LocalLeaderboardService::LocalLeaderboardService() {
    // Trophies that fly to the leaderboard button are not handled here: the button calls Refresh() when they arrive.
    on([this](const GrantCurrencyEvent& grant) {
        if (grant.Type == CurrencyTypes::Trophy && !grant.ShowFlyout) Refresh();
    });
    on([this](const LevelLoadedEvent&) {
        if (_lteService->GetActiveLTESaveData()) Refresh();
    });
    _timeService->AddBatchTick(callback(&LocalLeaderboardService::CheckRefreshTimer));
}

const LocalLeaderboardSettings* LocalLeaderboardService::Settings() const {
    const std::string id = _lteService->GetActiveLTECalendar().LTEID;
    return id.empty() ? nullptr : _configService->GetDynamicConfig<LocalLeaderboardSettings>(id);
}

int LocalLeaderboardService::AssignNewRandomLeaderboardProfile() {
    const LocalLeaderboardSettings* settings = Settings();
    if (!settings || settings->LeaderboardProfiles.empty()) {
        logError("No Leaderboard Profiles found in LocalLeaderboardSettings");
        return -1;
    }
    const int index = GameRandom->NextInt(int(settings->LeaderboardProfiles.size()));
    ForceAssignLeaderboardProfile(index);
    return index;
}

void LocalLeaderboardService::ForceAssignLeaderboardProfile(int index) {
    ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    if (!record) return logInfo("No Active LTE Data found to assign Leaderboard Profile");
    record->LeaderboardProfileIndex = index;
    logInfo("New LTE Leaderboard Profile assigned {}", index);
    publish(SaveGameEvent{.ForceSave = true, .Source = "ForceAssignLeaderboardProfile"});
}

const LocalLeaderboardProfileSettings* LocalLeaderboardService::AssignedProfile() const {
    const LocalLeaderboardSettings* settings = Settings();
    const ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    const int index = record ? record->LeaderboardProfileIndex : 0;
    if (!settings || index < 0 || index >= std::ssize(settings->LeaderboardProfiles)) return nullptr;
    return settings->LeaderboardProfiles[index].get();
}

std::optional<BracketPlayerPosition> LocalLeaderboardService::FindPlace() const {
    const LocalLeaderboardProfileSettings* opponents = AssignedProfile();
    if (!opponents) return std::nullopt;
    const float progress = std::clamp(_lteService->CalculateLTENormalisedProgress(), 0.f, 1.f);
    return opponents->GetPositionWithScores(progress, _lteService->Trophies());
}

std::optional<BracketPlayerPosition> LocalLeaderboardService::Refresh() {
    if (!Settings()) return std::nullopt;
    if (!AssignedProfile() && AssignNewRandomLeaderboardProfile() < 0)
        throw Error("The leaderboard {} has no opponents", Settings()->name());
    _mostRecent = FindPlace();
    publish(LeaderboardPlayerBracketUpdatedEvent());
    return _mostRecent;
}

int LocalLeaderboardService::RefreshRateInSeconds() const {
    if (_overriddenRefreshSeconds > 0) return _overriddenRefreshSeconds;
    return std::max(_configService->GetGlobalConfig<GlobalLocalLeaderboardSettings>().LeaderboardRefreshRateInSeconds,
                    ShortestRefreshSeconds);
}

void LocalLeaderboardService::CheckRefreshTimer() {
    const int64_t now = _timeService->NowTicks();
    if (_lastRefreshTimeTicks == 0) _lastRefreshTimeTicks = now;
    if (!_lteService->GetActiveLTESaveData() || TicksToSeconds(now - _lastRefreshTimeTicks) <= RefreshRateInSeconds())
        return;
    _lastRefreshTimeTicks = now;
    Refresh();
}
