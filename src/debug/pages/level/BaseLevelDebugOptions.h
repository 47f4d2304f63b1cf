#pragma once
#include "core/config/ConfigService.h"
#include "core/save/data/LevelState.h"
#include "core/time/ITimeService.h"
#include "debug/console/BaseDebugOptions.h"

// Base class of debug pages that gives access to the current level's state and the current campaign's settings. The
// campaign may be an event.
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
