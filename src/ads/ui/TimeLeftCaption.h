#pragma once
#include <cstdint>
#include <string>

class SideButton;

// Shows the remaining time in the caption of a side button. `Show` can be called every frame, because it only updates
// the caption when the text changes.
class TimeLeftCaption {
public:
    void Show(SideButton& button, int64_t seconds);
    void Forget() { *this = {}; }  // call this after other code has written the caption

private:
    int64_t _seconds = -1;
    std::string _text;
};
