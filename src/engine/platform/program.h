#pragma once

class Scope;

// Describes an application to the engine.
struct Application {
    const char* title;  // the window's title; in lower case, it also names the default data folder
    const char* icon;   // the sprite for the window's icon; empty for none

    // Creates the first objects, before the first frame. The scope lives as long as the program, and provides the
    // services in program_services.h.
    void (*start)(Scope& program);
};

// Parses the command line, opens the window and runs frames until the program quits. Some options run a simulation or
// draw a single picture instead, without a window. Returns the program's exit status.
int runProgram(const Application& application, int count, char** arguments);
