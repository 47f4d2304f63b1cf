#include "engine/platform/program.h"
#include "engine/scene/template.h"
#include "localisation/LocalisationService.h"
#include "outside/OutsideServices.h"
#include "presentation/assets/AddressableGroups.h"

static void start(Scope& program) {
    AddOutsideServices(program);
    program.service<AddressableGroups>();
    program.service<LocalisationService>();
    program.get<LocalisationService>();
    spawn("startup/Initialisation", program);
}

int main(int count, char** arguments) { return runProgram({"Tollmark", start}, count, arguments); }
