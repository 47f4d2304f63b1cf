// Draws a scene file into a picture: build/view content/scenes/still.json out.png 1080x1920 [detail]
#include <cstdio>
#include <cstdlib>

#include "engine/draw/device.h"
#include "engine/world/library.h"
#include "engine/world/scene.h"
#include "engine/world/world.h"

int main(int count, char** arguments) {
    int width = 1080, height = 1920;
    if (count < 3 || (count > 3 && std::sscanf(arguments[3], "%dx%d", &width, &height) != 2)) {
        std::fputs("usage: view SCENE.json PICTURE.png [WIDTHxHEIGHT [DETAIL]]\n", stderr);
        return 2;
    }
    Device device(Device::Kind::Hidden, width, height);
    if (!device.works()) return 1;
    ModelLibrary models("content/models");
    World world(models, count > 4 ? float(std::atof(arguments[4])) : 1);
    Scene scene(world, arguments[1]);
    world.draw(device.screen());
    return device.read().writePng(arguments[2]) ? 0 : 1;
}
