#include "app/start/WrongClock.h"

#include "app/api/GameModeMessages.h"
#include "core/save/PlayerDataService.h"
#include "core/save/SavedDates.h"
#include "ui/Doorkeeper.h"

WrongClock::WrongClock() {
    on(_timeService->OnFoundWrong, [this] {
        if (!_correction.running()) _correction = PutRight();
    });
}

Task<> WrongClock::PutRight() {
    _doorkeeper->Bring("RightTime", callback([this] {
                           if (_correction.running()) publish(LoadMiningGameEvent());
                       }));
    const bool wasBehind = co_await _timeService->SetBetweenLevels();
    if (SaveData* save = _playerDataService->GetSaveData(); save && wasBehind) SpareBoosts(*save, _timeService->Now());
}
