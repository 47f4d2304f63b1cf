#pragma once
#include "core/config/ConfigService.h"
#include "core/save/data/LevelState.h"
#include "core/time/ITimeService.h"
#include "debug/console/BaseDebugOptions.h"

// A page about the level that is being played, in the main campaign or an event.
class BaseLevelDebugOptions : public BaseDebugOptions {
protected:
    LevelState& Level() const { return *_playerDataService->Section<LevelState>(); }
    template <class T>
    T& Settings() const {
        return _configService->NeedDynamicConfig<T>();
    }

    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
