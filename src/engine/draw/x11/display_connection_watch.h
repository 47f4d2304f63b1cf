#pragma once
#include <optional>

#include "engine/base/descriptor_watch.h"

struct SDL_Window;
struct _XDisplay;

// Asks the program to shut down cleanly when the X server of its window has gone away; Xlib alone would end it on the
// spot. Some drivers then draw for ever, so a program that still runs after some seconds is ended at once.
class DisplayConnectionWatch {
public:
    explicit DisplayConnectionWatch(SDL_Window* window);  // does nothing without an X server
    ~DisplayConnectionWatch();                            // destroy the watch before the window

    bool isLost() const;  // once this is true, nothing may use the window any more

private:
    _XDisplay* _display = nullptr;
    int _connection = -1;
    std::optional<DescriptorWatch> _watch;
};
