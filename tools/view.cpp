// Renders a scene file from content/ to a PNG file, for previewing models:
//     build/view content/scenes/still.json out.png 1080x1920
#include <cstdio>
#include <cstdlib>
#include <string>

#include "engine/draw/device.h"
#include "engine/world/model_scene.h"
#include "engine/world/models/library.h"
#include "engine/world/world.h"

// Returns the address of a content file: its path after "content/", without the extension.
static std::string addressOf(std::string path) {
    if (const size_t folder = path.rfind("content/"); folder != path.npos) path.erase(0, folder + 8);
    if (path.ends_with(".json")) path.resize(path.size() - 5);
    return path;
}

int main(int count, char** arguments) {
    int width = 1080, height = 1920;
    const bool sized =
        count < 4 || (std::sscanf(arguments[3], "%dx%d", &width, &height) == 2 && width > 0 && height > 0);
    if (count < 3 || !sized) {
        std::fputs("usage: view content/SCENE.json PICTURE.png [WIDTHxHEIGHT [DETAIL]]\n", stderr);
        return 2;
    }
    Device device(Device::Kind::Offscreen, width, height);
    if (!device.works()) return 1;
    ModelLibrary models;
    World world(models, count > 4 ? float(std::atof(arguments[4])) : 1);
    ModelScene scene(world, addressOf(arguments[1]));
    world.draw(width, height);
    return world.picture().read().writePng(arguments[2]) ? 0 : 1;
}
