#pragma once
#include <gtest/gtest.h>

#include "engine/base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"

// A game with one canvas, on a screen of 540 x 960 pixels. A canvas unit is half a pixel.
struct CanvasTest : testing::Test {
    Game game;
    Scope scope{"Test"};
    SceneObject* root;

    CanvasTest() {
        Screen::current().resize({540, 960});
        root = new SceneObject(scope, "Canvas");
        root->add<Canvas>();
    }

    // Adds an element. Its position is relative to the middle of its parent, in canvas units.
    Rectangle& element(SceneObject& parent, std::string name, Vec2 position, Vec2 size) {
        Rectangle& made = *parent.addChild(std::move(name)).rectangle();
        made.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        made.setAnchoredPosition(position);
        made.setSize(size);
        return made;
    }

    void press(Vec2 at) {
        Pointer::current().press(at);
        game.frame(0.02);
    }
    void moveTo(Vec2 to) {
        Pointer::current().move(to);
        game.frame(0.02);
    }
    void release() {
        Pointer::current().release();
        game.frame(0.02);
    }
    void tap(Vec2 at) {
        press(at);
        release();
    }
};

inline void expectRect(const Rectangle& element, const Rect& pixels) {
    const Rect rect = element.rect();
    const Vec2 low = element.toScreen({rect.x, rect.y}), high = element.toScreen({rect.right(), rect.top()});
    EXPECT_NEAR(low.x, pixels.x, 0.01) << element.object().path();
    EXPECT_NEAR(low.y, pixels.y, 0.01) << element.object().path();
    EXPECT_NEAR(high.x - low.x, pixels.width, 0.01) << element.object().path();
    EXPECT_NEAR(high.y - low.y, pixels.height, 0.01) << element.object().path();
}
