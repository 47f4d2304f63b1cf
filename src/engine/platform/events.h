#pragma once
#include <string>

// These messages are about the program as a whole: its window, the back key, links and shutdown.

// Published when the window is minimised, and again when it is restored. In between, at most one more frame runs. After
// a freeze, for example while the computer slept, both messages are published one right after the other.
struct ProgramPaused {
    bool paused;
};
struct ProgramFocused {
    bool focused;
};
struct BackKeyPressed {};
struct LinkOpened {  // a deep link was opened while the program was running
    std::string link;
};
struct ProgramEnding {};  // the program is shutting down; at least one more frame follows, with a frame time of 0
// Published after each frame that follows ProgramEnding. Set `isTooEarly` if you need another frame to finish your
// work; the number of frames is limited.
struct ProgramEndQuery {
    bool& isTooEarly;
};

// Publish this to shut the program down cleanly, after this frame.
struct QuitProgram {
    int status = 0;  // the program's exit status
};
