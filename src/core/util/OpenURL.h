#pragma once
#include <string>

// Opens a page in the player's browser. Only addresses that begin with https:// are opened; false when this one was
// not. Each is published as PageOpened, and the game's own are shown by LocalPages.
bool OpenURL(const std::string& url);
