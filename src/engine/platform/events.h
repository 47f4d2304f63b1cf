#pragma once
#include <string>

// What happens between the program and the world around it, as messages.

struct ProgramPaused {  // minimised, or back again; no frames run between the two
    bool paused;
};
struct ProgramFocused {
    bool focused;
};
struct BackKeyPressed {};
struct LinkOpened {  // a link into the program, while it runs
    std::string link;
};
struct ProgramEnding {};  // one more frame follows

// Published by whoever wants the program to end, in order, after this frame.
struct QuitProgram {};
