#pragma once

class Scope;

// What a program shows.
struct Application {
    const char* title;  // of the window; in lower case, the name of the folder with its data
    const char* icon;   // the sprite that stands for the window; empty for none

    // Makes the first things, before the first frame. The scope lives as long as the program and holds what it offers
    // to be injected (program_services.h).
    void (*start)(Scope& program);
};

// Reads the options, opens the window and runs frames until somebody wants to quit; or draws one picture, without a
// window. Gives the program's exit status.
int runProgram(const Application& application, int count, char** arguments);
