#include "core/application/DelayedLogging.h"

#include "core/util/Newest.h"
#include "engine/base/log.h"
#include "outside/DeviceClock.h"

void DelayedLogging::AddNewDelayedLog(std::string log) {
    logInfo("{}", log);
    AddAsNewest(*_delayedLogs, {std::move(log), DateTime(DeviceClock().UtcTicks(), DateTimeKind::Utc).ToLocalTime()});
}

void DelayedLogging::PrintDelayedLogs() {
    for (const auto& [log, time] : *_delayedLogs)
        logInfo("Delayed Log: {:02}:{:02}:{:02} : {}", time.Hour(), time.Minute(), time.Second(), log);
}
