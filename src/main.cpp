#include "engine/platform/program.h"

static void start(Scope&) {}

static void draw(const RenderTarget&) {}

int main(int count, char** arguments) { return runProgram({"Tollmark", start, draw}, count, arguments); }
