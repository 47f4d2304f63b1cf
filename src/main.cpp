#include "engine/platform/program.h"
#include "engine/template.h"

static void start(Scope& program) { spawn("World", program); }

int main(int count, char** arguments) { return runProgram({"Tollmark", start}, count, arguments); }
