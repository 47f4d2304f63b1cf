#include "engine/canvas/canvas.h"
#include "engine/platform/options.h"
#include "engine/platform/program.h"
#include "engine/scope.h"
#include "engine/template.h"
#include "localisation/LocalisationService.h"
#include "outside/OutsideServices.h"
#include "presentation/assets/AddressableGroups.h"

// The first things that players see.
static void start(Scope& program) {
    AddOutsideServices(program);
    program.service<AddressableGroups>();
    program.service<LocalisationService>();
    program.get<LocalisationService>();
    spawn("World", program);
    auto& canvas = *new SceneObject(program, "Canvas");
    canvas.add<Canvas>();
    const std::string& panel = program.get<ProgramOptions>().panel;
    if (!panel.empty()) spawn(panel, program, &canvas);
}

int main(int count, char** arguments) { return runProgram({"Tollmark", start}, count, arguments); }
