#pragma once
#include <string>

// Publish this to copy text to the system clipboard.
struct CopyToClipboard {
    std::string text;
};
