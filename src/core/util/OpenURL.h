#pragma once
#include <string>

// Opens a page in the player's browser. Only addresses that begin with https:// are opened; false when this one was
// not.
bool OpenURL(const std::string& url);
