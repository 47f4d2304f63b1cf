#pragma once
#include <cstdint>
#include <string>

class SideButton;

// Writes the time that is left under a side button. `Show` may be called in every frame: it writes only a changed text.
class TimeLeftCaption {
public:
    void Show(SideButton& button, int64_t seconds);
    void Forget() { *this = {}; }  // call this after other code has written the caption

private:
    int64_t _seconds = -1;
    std::string _text;
};
