#include "core/application/ZendeskContextRecorder.h"

#include "core/util/Newest.h"
#include "outside/DeviceClock.h"

void ZendeskContextRecorder::AddContext(std::string message) {
    AddAsNewest(*Contexts, {std::move(message), DateTime(DeviceClock().UtcTicks(), DateTimeKind::Utc)});
}
