#pragma once
#include "engine/base/living_object.h"

class Device;
union SDL_Event;

// Handles the window's events. Touch, mouse and keyboard input goes to the Pointer. Minimising and changes of focus are
// published as messages (events.h).
class WindowEvents : public LivingObject {
public:
    explicit WindowEvents(Device& device);
    ~WindowEvents() override { end(); }

    void read();  // call this in each frame; handles the pending events
    void waitWhileMinimised();
    static void raiseWindow();  // also restores a minimised window; may be called from any thread
    bool minimised() const { return _minimised; }
    bool quitting() const { return _quitting; }

private:
    void followSize();
    void handle(const SDL_Event& event);
    void handleWindow(int event);

    Device& _device;
    bool _minimised = false, _quitting = false;
};
