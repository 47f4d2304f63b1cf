#pragma once

// What happens between the program and the world around it, as messages.

struct ProgramPaused {  // minimised, or back again; no frames run between the two
    bool paused;
};
struct ProgramFocused {
    bool focused;
};
struct BackKeyPressed {};
struct ProgramEnding {};  // one more frame follows

// Published by whoever wants the program to end, in order, after this frame.
struct QuitProgram {};
