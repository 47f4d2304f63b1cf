#pragma once
#include <optional>

#include "engine/base/file_watch.h"

struct SDL_Window;
struct _XDisplay;

// Asks the program to end in order when the X server of its window has gone away; Xlib alone would end it on the spot.
// Some drivers then draw for ever, so a program that still runs after some seconds is ended at once.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);  // does nothing without an X server
    ~DisplayWatch();                            // destroy the watch before the window

    bool isLost() const;  // once this is true, nothing may use the window any more

private:
    _XDisplay* _display = nullptr;
    int _connection = -1;
    std::optional<FileWatch> _watch;
};
