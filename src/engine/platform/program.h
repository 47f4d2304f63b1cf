#pragma once

class RenderTarget;
class Scope;

// What a program shows.
struct Application {
    const char* title;  // of the window; in lower case, the name of the folder with its data

    // Called before the first frame. The scope lives as long as the program and holds what it offers to be injected:
    // ProgramOptions, Device, Preferences, HttpClient and ContentGroups.
    void (*start)(Scope& program);

    // Called in each frame that is seen, when everything has found its place.
    void (*draw)(const RenderTarget& screen);
};

// Reads the options, opens the window and runs frames until somebody wants to quit; or draws one picture, without a
// window. Gives the program's exit status.
int runProgram(const Application& application, int count, char** arguments);
