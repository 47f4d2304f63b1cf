#pragma once
#include <string>

#include "engine/math/math.h"

// Saves the pictures of a test run. tools/gallery requests them with the environment variables GALLERY_FOLDER,
// GALLERY_SIZE and GALLERY_LANGUAGE. At the end of the run, the pictures are also combined into contact sheets.
// Pictures whose names contain a subfolder, such as "Starts/07", get a separate sheet for each subfolder, with smaller
// thumbnails.
namespace Pictures {
bool areWanted();
std::string language();
Vec2 prepare();  // call this before creating a game; returns the size of its screen
void take(const std::string& name);
}  // namespace Pictures
