#include "engine/text/layout.h"

#include <gtest/gtest.h>

#include "engine/draw/sprites.h"
#include "engine/text/fonts.h"

TEST(TextLayout, Works) {
    Fonts fonts;
    Sprites sprites;
    TextLayout layout;
    layout.write("Hello <b>big</b> <sprite name=gold> world", {}, fonts, sprites);
    layout.place({200, 100});
    for (auto& c : layout.characters) printf("%c %d %.1f %.1f  %.1f %.1f %.1f %.1f\n", (char)c.code, c.isVisible, c.place.x, c.place.y, c.box.x, c.box.y, c.box.width, c.box.height);
}
