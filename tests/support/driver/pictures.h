#pragma once
#include <string>

#include "engine/math/math.h"

// The pictures of a run of tests. tools/gallery asks for them with the environment's GALLERY_FOLDER, GALLERY_SIZE and
// GALLERY_LANGUAGE. At the end of the run, they are also put together on contact sheets. Those of a folder, such as
// "Starts/07", share one sheet, on which they are smaller.
namespace Pictures {
bool areWanted();
std::string language();
Vec2 prepare();  // before a game is made; gives the size of its screen
void take(const std::string& name);
}  // namespace Pictures
