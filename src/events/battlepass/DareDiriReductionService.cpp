#include "events/battlepass/DareDiriReductionService.h"

#include <algorithm>

#include "core/save/IPlayerDataService.h"
#include "core/save/data/SaveData.h"
#include "core/time/ITimeService.h"
#include "events/api/BattlePassMessages.h"

DareDiriReductionService::DareDiriReductionService() {
    on([this](const GainDareDiriReductionBattlePassEvent& gain) { GainDareDiriReduction(gain.MinutesToGain); });
}

void DareDiriReductionService::GainDareDiriReduction(float minutes) {
    AccountData& account = *_playerDataService->GetSaveData()->PlayerAccountData;
    int64_t& end = account.BattlePassSaveData->DareDiriReductionEndTimeStamp;
    end = (DateTime(std::max(end, _timeService->NowTicks())) + TimeSpan::FromMinutes(minutes)).Ticks();
    publish(BattlePassDareDiriReductionUpdatedEvent());
}
