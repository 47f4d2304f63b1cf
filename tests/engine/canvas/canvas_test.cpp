#include "engine/canvas/canvas.h"

#include "canvas_fixture.h"
#include "engine/canvas/group.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/touch.h"
#include "engine/platform/frame_pace.h"

TEST_F(CanvasTest, AdaptsFrom9By21To3By4) {
    const struct {
        Vec2 screen;
        Rect area;
        float unit;
    } cases[] = {
        {{1080, 1920}, {0, 0, 1080, 1920}, 1},        {{540, 960}, {0, 0, 540, 960}, 0.5f},
        {{1440, 1920}, {0, 0, 1440, 1920}, 1.1547f},  // scaled by the geometric mean of 1.333 (width) and 1 (height)
        {{1920, 1080}, {555, 0, 810, 1080}, 0.6495f}, {{900, 2000}, {0, 0, 900, 2000}, 0.8333f},
        {{900, 2300}, {0, 100, 900, 2100}, 0.8333f},
    };
    for (const auto& [screen, area, unit] : cases) {
        SCOPED_TRACE(screen.x);
        Screen::current().resize(screen);
        expectRect(*root->rectangle(), area);
        EXPECT_NEAR(root->get<Canvas>()->unit(), unit, 1e-4);
    }
}

TEST_F(CanvasTest, OneThatOpensEndsTheRest) {
    game.run(10);
    EXPECT_EQ(Rest::frameRate(), 30);
    SceneObject& popup = *new SceneObject(scope, "Popup");
    popup.add<Canvas>();
    EXPECT_EQ(Rest::frameRate(), 60);
}

TEST_F(CanvasTest, TheSafeAreaKeepsClearOfTheNotch) {
    SceneObject& safe = root->addChild("Offset");
    safe.add<SafeArea>();
    Screen::current().resize({1080, 1920}, {0, 40, 1080, 1800});
    expectRect(*safe.rectangle(), {0, 40, 1080, 1800});
}

struct LayoutTest : CanvasTest {
    SceneObject* row = &element(*root, "Row", {0, 0}, {400, 100}).object();
    std::vector<Rectangle*> parts;
    void add(std::initializer_list<Vec2> sizes) {
        for (Vec2 size : sizes) parts.push_back(&element(*row, "Part", {0, 0}, size));
    }
    float left(int part) { return parts[part]->object().localPosition().x - parts[part]->size().x / 2; }
    float top(int part) { return parts[part]->object().localPosition().y + parts[part]->size().y / 2; }
};

struct Described : LayoutGroup {
    FIELDS("direction", _direction, "align", _align, "spacing", _spacing, "padding", _padding)
};
static LayoutGroup& addLayout(SceneObject& object, const char* fields) {
    auto& layout = object.add<Described>();
    fromJson(layout, fields, {"test"});
    return layout;
}

TEST_F(LayoutTest, RowsKeepTheSizesOfTheirChildren) {
    add({{100, 50}, {60, 100}, {999, 1}, {40, 20}});
    parts[2]->object().setActive(false);
    LayoutGroup& layout = addLayout(*row, R"({"spacing": -20, "padding": [10, 0, 30, 0], "align": "TopLeft"})");
    EXPECT_EQ(layout.preferredSize(), (Vec2{200, 100}));
    game.frame(0.1);  // lays out the row automatically
    EXPECT_EQ(left(0), -190);
    EXPECT_EQ(left(1), -110);
    EXPECT_EQ(left(3), -70);
    EXPECT_EQ(top(3), 50);

    parts[0]->setWidth(200);
    EXPECT_EQ(left(1), -110);
    layout.rebuild();
    EXPECT_EQ(left(1), -10);
}

TEST_F(LayoutTest, ColumnsLetNeighboursOverlapNegativeHeights) {
    add({{100, 40}, {100, -14}, {50, 30}});
    addLayout(*row, R"({"direction": "Vertical", "spacing": 4, "align": "Center"})").rebuild();
    // The children take up 40 + 4 - 14 + 4 + 30 = 64 units, centred in a height of 100.
    EXPECT_EQ(top(0), 32);
    EXPECT_EQ(top(1), -12);
    EXPECT_EQ(top(2), -2);
    EXPECT_EQ(left(2), -25);
}

TEST_F(CanvasTest, FrontMostIsByOrderThenSibling) {
    const auto cover = [&](SceneObject& parent, const char* name) {
        SceneObject& object = parent.addChild(name);
        object.add<Image>();
        return &object;
    };
    SceneObject *low = cover(*root, "Low"), *high = cover(*root, "High"), *inside = cover(*low, "Inside");
    EXPECT_EQ(elementsAt({100, 100}), (std::vector{high, inside, low}));
    low->setSiblingIndex(1);
    EXPECT_EQ(elementsAt({100, 100}).front(), inside);

    high->add<Canvas>().setOrder(99);
    EXPECT_EQ(elementsAt({100, 100}).front(), high);
    high->get<Canvas>()->setTakesPresses(false);
    inside->add<CanvasGroup>().setBlocksTouches(false);
    EXPECT_EQ(elementsAt({100, 100}), (std::vector{low}));

    Rectangle& window = element(*root, "Window", {0, 0}, {100, 100});
    window.object().add<Mask>();
    SceneObject* seen = cover(window.object(), "Seen");
    seen->rectangle()->setOffsets({-100, -100}, {100, 100});
    EXPECT_EQ(elementsAt({270, 480}).front(), seen);
    EXPECT_EQ(elementsAt({270, 510}).front(), low);
}

TEST_F(CanvasTest, ACanvasIsOrderedWithinTheOneAroundIt) {
    const auto canvas = [](SceneObject& parent, int order) {
        Canvas* made = &parent.addChild("Canvas").add<Canvas>();
        made->setOrder(order);
        return made;
    };
    Canvas *front = canvas(*root, 5), *back = canvas(*root, 2);
    Canvas *overBack = canvas(back->object(), 99), *overFront = canvas(front->object(), 0);
    Canvas* underFront = canvas(front->object(), -1);
    EXPECT_EQ(Screen::current().canvases(),
              (std::vector{root->get<Canvas>(), back, overBack, underFront, front, overFront}));
}
