#pragma once
#include <cstdint>
#include <string>

#include "engine/base/result.h"

// The options from the program's command line.
struct ProgramOptions {
    std::string data;     // the data folder; empty: the default one, or a temporary one if there is no window
    std::string backend;  // the folder of the local backend; empty for one inside `data`
    std::string picture;  // the PNG file for a single picture, which is drawn without opening a window
    double after = 5;     // seconds of game time before the picture is drawn
    int64_t date = 0;     // the start date for `picture` and `simulate`, as a Unix timestamp; 0: now
    std::string touch;    // a file with touches and keys to replay
    std::string panel;    // the panel to open at the start
    std::string link;     // the link that the program was opened with
    std::string language;
    int width = 0, height = 0;  // in pixels; 0: the default size
    bool verbose = false;       // print the whole log, not only warnings and errors
    bool simulate = false;      // runs frames at full speed without a window, until the application quits
    bool visits = false;        // the simulated player only plays a few times a day
    bool help = false;

    bool isHeadless() const { return simulate || !picture.empty(); }
};

Result<ProgramOptions> readOptions(int count, char** arguments);
std::string optionsHelp();
