#include "core/application/ZendeskContextRecorder.h"

#include "outside/DeviceClock.h"

void ZendeskContextRecorder::AddContext(std::string message) {
    Contexts->push_back({std::move(message), DateTime(DeviceClock().UtcTicks(), DateTimeKind::Utc)});
}
