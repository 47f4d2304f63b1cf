#pragma once
#include <cstdint>
#include <string>

#include "engine/base/result.h"

// What a program was told on its command line.
struct ProgramOptions {
    std::string data;     // the folder for all that it keeps; empty for the usual one
    std::string backend;  // the folder of the local backend; empty for one inside the first
    std::string picture;  // the file to draw into, in place of a window
    double after = 5;     // seconds of the game until then
    int64_t date = 0;     // when that run begins, in seconds since 1970; 0 is now
    std::string touch;    // a file with touches to replay
    std::string panel;    // what to open at the start
    std::string link;     // the address that it was opened with
    std::string language;
    int width = 0, height = 0;  // in pixels; 0 as fits the display
    bool verbose = false;       // the whole log is printed
    bool simulate = false;      // frames follow each other at once and unseen, until the application quits
    bool visits = false;        // the simulated player drops in
    bool help = false;

    bool isHidden() const { return simulate || !picture.empty(); }  // there is no window
};

Result<ProgramOptions> readOptions(int count, char** arguments);
std::string optionsHelp();
