#include "core/application/ApplicationService.h"

#include "engine/platform/events.h"

ApplicationService::ApplicationService() {
    on([this](const ProgramPaused& message) { OnApplicationPaused(message.paused, BlockApplicationChanges); });
    on([this](const ProgramFocused& message) { OnApplicationFocused(message.focused); });
}
