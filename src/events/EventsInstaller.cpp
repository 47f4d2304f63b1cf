#include "events/EventsInstaller.h"

#include "engine/base/scope.h"
#include "events/JubbleBoneRaceService.h"
#include "events/LTEReminderBadgeService.h"
#include "events/LTEService.h"

void InstallEvents(Scope& scope) {
    scope.eager<JubbleBoneRaceService, IJubbleBoneRaceService>();
    scope.eager<LTEReminderBadgeService>();
    scope.eager<LTEService>();
}
