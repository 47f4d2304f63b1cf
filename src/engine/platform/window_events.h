#pragma once
#include "engine/base/living.h"

class Device;
union SDL_Event;

// Hears the window system: fingers, mouse and keys go to the Pointer, and the rest becomes the messages of events.h.
class WindowEvents : public Living {
public:
    explicit WindowEvents(Device& device);
    ~WindowEvents() override { end(); }

    void read();  // all that came since the last frame
    void waitWhileMinimised();
    static void raiseWindow();  // from any thread; also out of being minimised
    bool minimised() const { return _minimised; }
    bool quitting() const { return _quitting; }

private:
    void followSize();
    void handle(const SDL_Event& event);
    void handleWindow(int event);

    Device& _device;
    bool _minimised = false, _quitting = false;
};
