#pragma once
#include <optional>

#include "engine/base/file_watch.h"

struct SDL_Window;
struct _XDisplay;

// Asks the program to end in order when the X server of its window has gone away. Xlib would end it on the spot, and
// some drivers would draw for ever, so that nobody could start it anew: if it is still there after some seconds, it
// ends at once.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);  // other displays tell by themselves
    ~DisplayWatch();                            // before the window is taken down

    bool isLost() const;  // then nothing may use the window any more

private:
    _XDisplay* _display = nullptr;
    int _connection = -1;
    std::optional<FileWatch> _watch;
};
