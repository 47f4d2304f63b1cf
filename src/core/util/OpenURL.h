#pragma once
#include <string>

// Opens a page in the player's browser. Returns false if xdg-open cannot be started, or if the address does not begin
// with https://. Each page is published as WebPageOpened; LocalWebsite shows those of the game's own site.
bool OpenURL(const std::string& url);
