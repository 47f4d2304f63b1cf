#pragma once
#include <thread>

struct SDL_Window;

// Asks the program to end in order when the X server of its window has gone away. Xlib would end it on the spot, and
// some drivers would draw for ever, so that nobody could start it anew: if it is still there after some seconds, it
// ends at once.
class DisplayWatch {
public:
    explicit DisplayWatch(SDL_Window* window);  // other displays tell by themselves
    ~DisplayWatch();
    DisplayWatch(const DisplayWatch&) = delete;

    bool isLost() const;  // then nothing may use the window any more

private:
    void watch() const;

    int _connection = -1, _end = -1;  // the second can be read once there is nothing left to watch
    std::thread _thread;
};
