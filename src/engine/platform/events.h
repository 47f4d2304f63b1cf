#pragma once
#include <string>

// What happens between the program and the world around it, as messages.

struct ProgramPaused {  // minimised or stalled, or back again; no frames run between the two
    bool paused;
};
struct ProgramFocused {
    bool focused;
};
struct BackKeyPressed {};
struct LinkOpened {  // a link into the program, while it runs
    std::string link;
};
struct ProgramEnding {};    // at least one more frame follows, in which no time passes
struct ProgramAboutToEnd {  // after each such frame; who has not finished sets the flag and gets another, up to a limit
    bool& isTooEarly;
};

// Published by whoever wants the program to end, in order, after this frame.
struct QuitProgram {
    int status = 0;  // of its exit
};
