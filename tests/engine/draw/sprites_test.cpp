#include "engine/draw/sprites.h"

#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/draw/picture.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static const std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" viewBox="0 0 80 40">)"
                               R"(<rect width="80" height="40" fill="#00ff00"/></svg>)";

TEST(SpriteLibrary, SizesAndBordersAreKnownBeforeDrawing) {
    Game game;
    const ContentFolder content({
        {"sprites/leaf.svg", svg},
        {"sprites/box.svg", R"(<?xml version="1.0"?><svg viewBox="0 0 30 10.5" width="100%" height="100%"></svg>)"},
        {"sprites/slices.json", R"({"leaf": [1, 2, 3, 4]})"},
    });
    SpriteLibrary sprites;
    const Sprite& leaf = sprites.find("leaf");
    EXPECT_EQ(leaf.width, 40);
    EXPECT_EQ(leaf.height, 20);
    EXPECT_EQ(leaf.top, 2);
    EXPECT_EQ(leaf.bottom, 4);
    EXPECT_EQ(&sprites.find("leaf"), &leaf);
    EXPECT_EQ(sprites.find("box").height, 10.5f);
    const Picture drawn = sprites.draw(leaf, 120, 60);
    EXPECT_EQ(drawn.width, 120);
    EXPECT_EQ(drawn.at(119, 59)[1], 255);
}

TEST(SpriteLibrary, NothingShinesThroughAnEdgeThatFitsNoWholePixel) {
    Game game;
    const std::string full = R"(<rect width="1200" height="120" fill="#00ff00"/></svg>)";
    const ContentFolder content({{"wide.svg", R"(<svg width="40" height="30">)" + full},
                                 {"high.svg", R"(<svg width="30" height="40">)" + full},
                                 {"long.svg", R"(<svg width="1080" height="104">)" + full}});
    SpriteLibrary sprites;
    // One side of the first two images is 30.75 pixels long. SDL calculates a width of 650.00006 for the last one.
    for (const auto& [name, width, height] : {std::tuple("wide", 41, 31), {"high", 31, 41}, {"long", 650, 63}}) {
        const Picture drawn = sprites.draw(sprites.find(name), width, height);
        ASSERT_EQ(std::pair(drawn.width, drawn.height), std::pair(width, height));
        EXPECT_EQ(drawn.at(width - 1, height - 1)[3], 255) << name;
    }
}

TEST(SpriteLibrary, WhatIsMissingOrDamagedIsLoggedOnceAndShown) {
    Game game;
    const ContentFolder content({
        {"empty.svg", ""},
        {"half.svg", svg.substr(0, 60)},
        {"huge.svg", R"(<svg width="1e9" height="1"></svg>)"},
        {"nan.svg", R"(<svg width="nan" height="-5"></svg>)"},
        {"text.png", "no picture"},
        {"cut.png", std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\x20\0\0\0\x20\x08\x06", 26)},
        {"wide.png", std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\x7f\0\0\0\0\0\0\x20\x08\x06", 26)},
    });
    SpriteLibrary sprites;
    for (const char* name : {"nothing", "empty", "half", "huge", "nan", "text", "cut", "wide"}) {
        LogRecorder log;
        const Sprite& sprite = sprites.find(name);
        EXPECT_GT(sprite.width, 0);
        const Picture drawn = sprites.draw(sprite, 60, 60);
        EXPECT_TRUE(log.has(name)) << name;
        ASSERT_EQ(drawn.width, 60);
        EXPECT_EQ(drawn.at(0, 0)[0], 255) << "a loud checkerboard for " << name;
        EXPECT_EQ(drawn.at(0, 0)[2], 255);
        log.text().clear();
        sprites.draw(sprites.find(name), 30, 30);
        EXPECT_EQ(log.text(), "") << name;
    }
}
