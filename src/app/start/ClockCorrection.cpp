#include "app/start/ClockCorrection.h"

#include "app/api/GameModeMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/SavedDates.h"
#include "ui/NewsScheduler.h"

ClockCorrection::ClockCorrection() {
    on(_timeService->OnFoundWrong, [this] {
        if (!_correction.running()) _correction = PutRight();
    });
}

Task<> ClockCorrection::PutRight() {
    _newsScheduler->Bring("RightTime", callback([this] {
                              if (_correction.running()) publish(LoadMiningGameEvent());
                          }));
    const bool wasBehind = co_await _timeService->SetBetweenLevels();
    if (SaveData* save = _playerDataService->GetSaveData(); save && wasBehind) SpareBoosts(*save, _timeService->Now());
}
