#include "engine/canvas/rectangle.h"

#include "canvas_fixture.h"
#include "engine/scene/prefab.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

using RectangleTest = CanvasTest;

TEST_F(RectangleTest, FilesPlaceElementsByTheirEdges) {
    ContentFolder content{{"Panel.json", R"({
        "components": {"Rectangle": {"size": [400, 200], "position": [0, 100]}},
        "children": [
            {"name": "TopLeft", "components": {"Rectangle": {"anchor": "TopLeft", "position": [10, -20], "size": [100, 40]}}},
            {"name": "Corner", "components": {"Rectangle": {"anchor": "TopRight", "pivot": [1, 1], "size": [50, 50]}}},
            {"name": "Header", "components": {"Rectangle": {"anchor": "Top", "size": [0, 60], "margin": 20}}},
            {"name": "Inside", "components": {"Rectangle": {"margin": [10, 60, 30, 0]}}},
            {"name": "RightHalf", "components": {"Rectangle": {"anchor": [0.5, 0, 1, 1]}}},
            {"name": "Plain", "children": [{"name": "Deep"}]},
            {"name": "Wrong", "components": {"Rectangle": {"anchor": "TopLeftt", "size": 3}}}
        ]})"}};
    LogRecorder log;
    SceneObject& panel = spawn("Panel", scope, root);
    // The panel covers 400 x 200 units, centred at (540, 1060). A unit is half a pixel.
    const struct {
        const char* path;
        Rect pixels;
    } cases[] = {
        {"", {170, 480, 200, 100}},           {"TopLeft", {175, 550, 50, 20}}, {"Corner", {345, 555, 25, 25}},
        {"Header", {180, 550, 180, 30}},      {"Inside", {175, 480, 180, 70}}, {"RightHalf", {270, 480, 100, 100}},
        {"Plain/Deep", {170, 480, 200, 100}},
    };
    for (const auto& [path, pixels] : cases) expectRect(*panel.child(path)->rectangle(), pixels);
    EXPECT_TRUE(log.has("did you mean 'TopLeft'?")) << log.text();
    EXPECT_TRUE(log.has("size"));
    panel.child("TopLeft")->rectangle()->setSize({200, 80});
    expectRect(*panel.child("TopLeft")->rectangle(), {150, 540, 100, 40});
}

TEST_F(RectangleTest, FollowsAnchorsPivotAndParent) {
    Rectangle& parent = element(*root, "Parent", {0, 0}, {400, 400});
    Rectangle& child = element(parent.object(), "Child", {0, 0}, {0, 0});
    child.setAnchors({0, 0}, {1, 0.5f});
    child.setOffsets({20, 10}, {-40, -30});
    expectRect(child, {180, 385, 170, 80});
    EXPECT_EQ(child.size(), (Vec2{340, 160}));
    EXPECT_EQ(child.offsetMax(), (Vec2{-40, -30}));

    int resized = 0;
    struct Listener : LivingObject {
        ~Listener() override { end(); }
        void listen(Event<>& event, int& count) {
            on(event, [&count] { ++count; });
        }
    } listener;
    listener.listen(child.onResized, resized);
    parent.setPivot({0, 1});  // its position now refers to its upper left corner
    parent.setSize({200, 200});
    EXPECT_EQ(resized, 1);
    expectRect(parent, {270, 380, 100, 100});
    expectRect(child, {280, 385, 70, 30});

    child.setHeight(-14);  // a negative size is allowed, and makes neighbours in a column overlap
    EXPECT_EQ(child.size().y, -14);
    EXPECT_FALSE(child.contains(child.toScreen({0, 0})));
}

TEST_F(RectangleTest, WorldPositionsArePixels) {
    Rectangle& scaled = element(*root, "Scaled", {100, 0}, {100, 100});
    scaled.object().setLocalScale({2, 2, 1});
    Rectangle& child = element(scaled.object(), "Child", {10, 0}, {20, 20});
    EXPECT_EQ(child.object().position(), (Vec3{330, 480, 0}));
    child.object().setPosition({300, 500, 0});
    EXPECT_NEAR(child.anchoredPosition().x, -20, 0.01);
    EXPECT_NEAR(child.anchoredPosition().y, 20, 0.01);
    scaled.setSize({300, 300});
    EXPECT_NEAR(child.object().position().x, 300, 0.01);

    // After a quarter turn, a point 20 units above the element's middle is 20 pixels to the left of it.
    child.object().setLocalRotation(Quat::fromEuler({0, 0, 90}));
    child.setSize({20, 60});
    EXPECT_TRUE(child.contains({280, 500}));
    EXPECT_FALSE(child.contains({300, 520}));

    child.object().setParent(root);
    EXPECT_NEAR(child.object().position().x, 300, 0.01);
    EXPECT_EQ(child.size(), (Vec2{20, 60}));
    child.object().setParent(&scaled.object(), false);
    EXPECT_NEAR(child.object().position().x, 320 + child.anchoredPosition().x, 0.01);
}
