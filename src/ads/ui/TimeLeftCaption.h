#pragma once
#include <cstdint>
#include <string>

class SideButton;

// Writes the time that is left under a side button. It may be told in every frame, and writes only what is new.
class TimeLeftCaption {
public:
    void Show(SideButton& button, int64_t seconds);
    void Forget() { *this = {}; }  // somebody else has written there

private:
    int64_t _seconds = -1;
    std::string _text;
};
