#include "core/application/ZendeskContextRecorder.h"

#include "outside/DeviceClock.h"
#include "core/util/Newest.h"

void ZendeskContextRecorder::AddContext(std::string message) {
    AddAsNewest(*Contexts, {std::move(message), DateTime(DeviceClock().UtcTicks(), DateTimeKind::Utc)});
}
