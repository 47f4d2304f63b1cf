#pragma once

class Scope;

// Tells the engine what it needs to know about an application.
struct Application {
    const char* title;  // the window's title; in lower case, it also names the data folder
    const char* icon;   // the sprite for the window's icon; empty for none

    // Makes the first objects, before the first frame. The scope lives as long as the program, and has the services
    // that the program offers (program_services.h).
    void (*start)(Scope& program);
};

// Reads the options, opens the window and runs frames until somebody wants to quit; or draws one picture, without a
// window. Returns the program's exit status.
int runProgram(const Application& application, int count, char** arguments);
