#pragma once
#include <string>

// Publish this to have the window put a text into the system's clipboard.
struct CopyToClipboard {
    std::string text;
};
