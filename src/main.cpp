#include "app/start/StartGame.h"
#include "engine/platform/program.h"
#include "outside/OutsideServices.h"

static void start(Scope& program) {
    AddOutsideServices(program);
    StartGame(program);
}

int main(int count, char** arguments) { return runProgram({"Tollmark", "worker", start}, count, arguments); }
