#include "app/start/StartGame.h"

#include "core/application/ErrorLogger.h"
#include "debug/console/KeptLog.h"
#include "engine/scene/template.h"
#include "localisation/LocalisationService.h"
#include "presentation/assets/AddressableGroups.h"

// The program's scope is built already, so whoever is to be there from the start is asked for.
void StartGame(Scope& program) {
    program.service<ErrorLogger>();
    program.get<ErrorLogger>();
    program.service<KeptLog>();
    program.get<KeptLog>();
    program.service<AddressableGroups>();
    program.service<LocalisationService>();
    program.get<LocalisationService>();
    spawn("startup/Initialisation", program);
}
