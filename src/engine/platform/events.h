#pragma once
#include <string>

// Messages between the program and the system around it.

// Published when the program is minimised or has stood still, and again when it goes on. No frames run in between.
struct ProgramPaused {
    bool paused;
};
struct ProgramFocused {
    bool focused;
};
struct BackKeyPressed {};
struct LinkOpened {  // a link into the program was opened while it runs
    std::string link;
};
struct ProgramEnding {};  // the program ends; at least one more frame follows, in which no time passes
// Published after each frame that follows ProgramEnding. Whoever has not finished sets the flag: then another frame
// follows, up to a limit.
struct ProgramEndQuery {
    bool& isTooEarly;
};

// Publish this to shut the program down cleanly, after this frame.
struct QuitProgram {
    int status = 0;  // the program's exit status
};
