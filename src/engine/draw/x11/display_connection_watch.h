#pragma once
#include <optional>

#include "engine/base/descriptor_watch.h"

struct SDL_Window;
struct _XDisplay;

// Shuts the program down cleanly when the connection to its X server is lost; by default, Xlib would exit immediately.
// Some drivers then hang while drawing, so the program is killed if it is still running after a few seconds.
class DisplayConnectionWatch {
public:
    explicit DisplayConnectionWatch(SDL_Window* window);  // does nothing if the window is not on an X server
    ~DisplayConnectionWatch();                            // destroy the watch before the window

    bool isLost() const;  // once this returns true, do not use the window any more

private:
    _XDisplay* _display = nullptr;
    int _connection = -1;
    std::optional<DescriptorWatch> _watch;
};
