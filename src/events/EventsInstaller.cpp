#include "events/EventsInstaller.h"

#include "engine/base/scope.h"
#include "events/JubbleBoneRaceService.h"
#include "events/battlepass/DareDiriReductionService.h"
#include "events/lte/LTEReminderBadgeService.h"
#include "events/lte/LTEService.h"

void InstallEvents(Scope& scope) {
    scope.eager<DareDiriReductionService>();
    scope.eager<JubbleBoneRaceService, IJubbleBoneRaceService>();
    scope.eager<LTEReminderBadgeService>();
    if (scope.find<ILTEService>())  // a test's
        scope.eager<LTEService>();
    else
        scope.eager<LTEService, ILTEService>();
}
