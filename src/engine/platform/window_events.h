#pragma once
#include "engine/base/living_object.h"

class Device;
union SDL_Event;

// Hears the window system: fingers, mouse and keys go to the Pointer, and most other events become messages of
// events.h.
class WindowEvents : public LivingObject {
public:
    explicit WindowEvents(Device& device);
    ~WindowEvents() override { end(); }

    void read();  // handles the events since the last frame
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
