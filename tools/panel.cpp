// Draws a template of the interface into a picture, for example:
//     build/panel Sheet out.png --size 540x960 --language Japanese --press 270,480 --after 0.1
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/draw/device.h"
#include "engine/input/pointer.h"
#include "engine/scene/template.h"
#include "localisation/LocManager.h"

int main(int count, char** arguments) {
    int width = 1080, height = 1920;
    float x = -1, y = -1;
    double after = 1;
    LocLanguages language = LocLanguages::English;
    bool isClear = count >= 3 && count % 2;
    for (int i = 3; isClear && i < count; i += 2) {
        const std::string_view option = arguments[i];
        const char* value = arguments[i + 1];
        if (option == "--size")
            isClear = std::sscanf(value, "%dx%d", &width, &height) == 2;
        else if (option == "--press")
            isClear = std::sscanf(value, "%f,%f", &x, &y) == 2;
        else if (option == "--after")
            after = std::atof(value);
        else if (option == "--language")
            isClear = enumFrom(std::string_view(value), language);
        else
            isClear = false;
    }
    if (!isClear) {
        std::fputs("usage: panel TEMPLATE PICTURE.png [--size WxH] [--language NAME] [--press X,Y] [--after SECONDS]\n",
                   stderr);
        return 2;
    }
    Device device(Device::Kind::Hidden, width, height);
    if (!device.works()) return 1;
    Game game;
    Scope scope("Panel");
    Screen::current().resize({float(width), float(height)});
    LocManager::SetLanguage(language);
    auto& canvas = *new SceneObject(scope, "Canvas");
    canvas.add<Canvas>();
    spawn(arguments[1], scope, &canvas);
    game.run(after);
    if (x >= 0) {
        Pointer::current().press({x, y});
        game.run(0.1);
    }
    Screen::current().draw(device.screen());
    return device.read().writePng(arguments[2]) ? 0 : 1;
}
