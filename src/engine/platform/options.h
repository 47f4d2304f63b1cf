#pragma once
#include <cstdint>
#include <string>

#include "engine/base/result.h"

// The options from the program's command line.
struct ProgramOptions {
    std::string data;     // the folder for all data; empty: the usual one, or a temporary one if there is no window
    std::string backend;  // the folder of the local backend; empty for one inside `data`
    std::string picture;  // the file for a picture, which is drawn instead of opening a window
    double after = 5;     // seconds of the game before the picture is drawn
    int64_t date = 0;     // when a picture's or a simulation's run begins, in seconds since 1970; 0 is now
    std::string touch;    // a file with touches to replay
    std::string panel;    // the panel to open at the start
    std::string link;     // the link that the program was opened with
    std::string language;
    int width = 0, height = 0;  // in pixels; 0: the usual size
    bool verbose = false;       // the whole log is printed
    bool simulate = false;      // runs frames one after the other without showing them, until the application quits
    bool visits = false;        // the simulated player only plays a few times a day
    bool help = false;

    bool isHeadless() const { return simulate || !picture.empty(); }
};

Result<ProgramOptions> readOptions(int count, char** arguments);
std::string optionsHelp();
