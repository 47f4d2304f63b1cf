#pragma once
#include <string>

// Opens a page in the player's browser. Pages of the game's own site open in LocalWebsite instead, which handles
// WebPageOpened. Returns false if the address does not begin with https://, or if xdg-open cannot be started.
bool OpenURL(const std::string& url);
