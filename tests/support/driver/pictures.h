#pragma once
#include <string>

#include "engine/math/math.h"

// The pictures of a run of tests. tools/gallery asks for them with the environment's GALLERY_FOLDER, GALLERY_SIZE and
// GALLERY_LANGUAGE; at the end of the run they are also put together on contact sheets:
// those of a folder, such as "Starts/07", on one of many small ones.
namespace Pictures {
bool areWanted();
std::string language();
Vec2 prepare();  // before a game is made; gives the size of its screen
void take(const std::string& name);
}  // namespace Pictures
