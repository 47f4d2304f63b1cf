#include "events/battlepass/GoldenDareDiriSpawner.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/save/SaveHolds.h"
#include "core/time/ITimeService.h"
#include "events/api/BattlePassMessages.h"
#include "events/battlepass/BattlePassService.h"
#include "level/darediris/DareDirisFactory.h"
#include "level/grid/IGridStateInfoProvider.h"

GoldenDareDiriSpawner::GoldenDareDiriSpawner() {
    on([this](const GainDareDiriReductionBattlePassEvent& gain) { GainDareDiriReduction(gain.MinutesToGain); });
}

bool GoldenDareDiriSpawner::HasDareDiris() const {
    if (!_pass->HasSaveData()) return false;
    if (_activeCampaign->IsEvent() && !_pass->Settings().AllowGoldenDareDiriInLTE) return false;
    return _pass->IsActivePremium() || DareDiriReductionRemaining().Ticks > 0;
}

TimeSpan GoldenDareDiriSpawner::DareDiriReductionRemaining() const {
    return {std::max<int64_t>(_pass->SaveData().DareDiriReductionEndTimeStamp - _timeService->NowTicks(), 0)};
}

bool GoldenDareDiriSpawner::IsDareDiriBoosted() const {
    return _pass->IsActivePremium() && DareDiriReductionRemaining().Ticks > 0;
}

TimeSpan GoldenDareDiriSpawner::Cooldown() const {
    const BattlePassSettings& settings = _pass->Settings();
    return {TicksPerSecond *
            (IsDareDiriBoosted() ? settings.DareDiriReducedCooldownDuration : settings.DareDiriCooldownDuration)};
}

TimeSpan GoldenDareDiriSpawner::DareDiriCooldownRemaining() const {
    const int64_t passed = _timeService->NowTicks() - _pass->SaveData().DareDiriLastSpawnTimestamp;
    return {std::max<int64_t>(Cooldown().Ticks - passed, 0)};
}

float GoldenDareDiriSpawner::DareDiriProgress() const {
    const int64_t remaining = DareDiriCooldownRemaining().Ticks;
    return remaining == 0 ? 1 : std::min(1 - float(remaining) / float(Cooldown().Ticks), 0.999f);
}

void GoldenDareDiriSpawner::SpawnDareDiri() {
    BattlePassSaveData& pass = _pass->SaveData();
    if (pass.DareDiriReductionEndTimeStamp == 0 && !pass.IsPremium) return;
    const std::optional<GridVector> cell = _gridStateInfoProvider->TryGetAvailableSpawnLocation({}, true);
    if (!cell) return;
    const SaveTransaction save("BattlePassDareDiri");
    if (DareDiriReductionRemaining().Ticks == 0) pass.DareDiriReductionEndTimeStamp = 0;
    pass.DareDiriLastSpawnTimestamp = _timeService->NowTicks();
    _dareDirisFactory->SpawnNewDareDiri(*cell, DareDiriVariationTypes::BattlePass);
    publish(GoldenDareDiriCalledEvent());
}

void GoldenDareDiriSpawner::GainDareDiriReduction(float minutes) {
    const DateTime end = _timeService->Now() + DareDiriReductionRemaining() + TimeSpan::FromMinutes(minutes);
    _pass->SaveData().DareDiriReductionEndTimeStamp = end.Ticks();
    publish(BattlePassDareDiriReductionUpdatedEvent());
}
