#pragma once
#include <string>

// Published by whoever has a text for the system's clipboard. The window puts it there.
struct CopyToClipboard {
    std::string text;
};
