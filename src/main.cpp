#include "engine/platform/program.h"
#include "engine/template.h"
#include "localisation/LocTable.h"
#include "outside/OutsideServices.h"
#include "presentation/assets/AddressableGroups.h"

static void start(Scope& program) {
    AddOutsideServices(program);
    program.service<AddressableGroups>();
    program.service<LocTable>();
    program.get<LocTable>();
    spawn("startup/Initialisation", program);
}

int main(int count, char** arguments) { return runProgram({"Tollmark", start}, count, arguments); }
