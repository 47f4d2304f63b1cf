// Renders close-ups of models with a transparent background, for still images in the UI:
//     build/portrait wumble_tuppet content/wumbles/Tuppet/portrait_tuppet.png [MODEL PICTURE]…
#include <algorithm>
#include <cstdio>

#include "engine/data/content.h"
#include "engine/draw/device.h"
#include "engine/world/models/library.h"
#include "engine/world/thing.h"
#include "engine/world/world.h"

static constexpr int size = 256;

// Converts premultiplied alpha, which rendering uses, to the straight alpha of image files.
static Picture withPlainColors(Picture picture) {
    for (size_t at = 0; at < picture.pixels.size(); at += 4) {
        const int alpha = std::max<int>(picture.pixels[at + 3], 1);
        for (size_t i = at; i < at + 3; ++i) picture.pixels[i] = std::min(255, picture.pixels[i] * 255 / alpha);
    }
    return picture;
}

static Picture portraitOf(const char* model, World& world, const Light& light) {
    Thing thing(world, model, {}, 3);
    thing.setOutline(6, Color::hex(0x47203f));
    world.update({&thing});
    const Vec3 span = thing.high() - thing.low();
    const CloseUpCamera camera{.middle = thing.low() + span * 0.5f, .radius = std::max(span.x, span.y) * 0.535f};
    const RenderTarget picture(size, size);
    world.drawApart({&thing}, camera, light, picture, size);
    return withPlainColors(picture.read());
}

int main(int count, char** arguments) {
    if (count < 3 || count % 2 == 0) {
        std::fputs("usage: portrait MODEL PICTURE.png [MODEL PICTURE.png]…\n", stderr);
        return 2;
    }
    Device device(Device::Kind::Offscreen, size, size);
    Json showcase;
    if (!device.works() || !ContentFiles::readJson("views/Showcase", showcase)) return 1;
    Light light;
    fromJson(light, showcase["components"]["Showcase"]["light"], {"views/Showcase"});
    ModelLibrary models;
    World world(models);
    for (int i = 1; i < count; i += 2) {
        if (!portraitOf(arguments[i], world, light).writePng(arguments[i + 1])) return 1;
    }
}
