// The golden dare diris of the battle pass, and their cool-down.
#include <algorithm>

#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"

bool BattlePassService::HasDareDiris() const {
    if (!_saveData || (_playerDataService->IsInLTE() && !_settings.AllowGoldenDareDiriInLTE)) return false;
    return IsActivePremium() || DareDiriReductionRemaining().Ticks > 0;
}

TimeSpan BattlePassService::DareDiriReductionRemaining() const {
    return {std::max<int64_t>(_saveData->DareDiriReductionEndTimeStamp - _timeService->NowTicks(), 0)};
}

bool BattlePassService::IsDareDiriBoosted() const {
    return IsActivePremium() && DareDiriReductionRemaining().Ticks > 0;
}

float BattlePassService::DareDiriProgress() const {
    const int64_t cooldown = TicksPerSecond * (IsDareDiriBoosted() ? _settings.DareDiriReducedCooldownDuration
                                                                   : _settings.DareDiriCooldownDuration);
    const int64_t passed = _timeService->NowTicks() - _saveData->DareDiriLastSpawnTimestamp;
    return passed >= cooldown ? 1 : std::min(float(passed) / float(cooldown), 0.999f);
}

void BattlePassService::SpawnDareDiri() {
    if (_saveData->DareDiriReductionEndTimeStamp == 0 && !_saveData->IsPremium) return;
    const std::optional<GridVector> cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation({}, true);
    if (!cell) return;
    const OneSave save("BattlePassDareDiri");
    if (DareDiriReductionRemaining().Ticks == 0) _saveData->DareDiriReductionEndTimeStamp = 0;
    _saveData->DareDiriLastSpawnTimestamp = _timeService->NowTicks();
    _dareDirisFactory->SpawnNewDareDiri(*cell, DareDiriVariationTypes::BattlePass);
}

void BattlePassService::GainDareDiriReduction(float minutes) {
    const DateTime end = _timeService->Now() + DareDiriReductionRemaining() + TimeSpan::FromMinutes(minutes);
    _saveData->DareDiriReductionEndTimeStamp = end.Ticks();
    publish(BattlePassDareDiriReductionUpdatedEvent());
}
