#include "engine/world/drawing/kept_pictures.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "engine/draw/device.h"
#include "engine/world/drawing/still_picture.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/models/library.h"
#include "engine/world/thing.h"
#include "engine/world/world.h"
#include "support/content_folder.h"

class KeptPicturesTest : public testing::Test {
protected:
    ContentFolder _content{{"models/test.json", R"({
        "tower": {"nodes": [{"shape": "box", "size": [0.8, 1.5, 0.8], "bevel": 0.1, "color": "#d04040"}]},
        "digger": {"nodes": [
            {"name": "body", "shape": "sphere", "radius": 0.4, "at": [0, 0.4, 0], "color": "#4040d0"},
            {"name": "head", "shape": "sphere", "radius": 0.3, "at": [0, 1, 0], "color": "#40d040"},
            {"name": "hand", "shape": "sphere", "radius": 0.2, "at": [0.5, 0.5, 0], "color": "#d0d040"},
            {"name": "tool", "shape": "sphere", "radius": 0.2, "at": [0.7, 0.7, 0], "color": "#d0d0d0"}]}})"}};
    Device _device{Device::Kind::Hidden, 240, 400};
    ModelLibrary _models;
    Camera _camera{3, 3, 50, 7};
    Light _light{.direction = {-0.4f, 0.7f, 0.6f}, .shadowDirection = {-0.45f, 0.85f, 0.3f}};

    static void strike(Thing& digger, int step) {
        digger.setPose({{}, {.at = {0, 0.1f * float(step % 3), 0}}, {}, {.at = {0, 0.3f * float(step % 3), 0.2f}}});
    }
};

TEST_F(KeptPicturesTest, AreShownFromTheThirdTurnOnAndGivenUpWithTheirReason) {
    World world(_models);
    Thing digger(world, "digger");
    const std::vector<const Thing*> things{&digger};
    std::vector<const Thing*> drawn;
    StillPicture still;
    WorldPainter painter;
    KeptPictures pictures;
    still.show(_camera, _light, {}, 240, 400);
    still.repair(painter, {});
    const auto turn = [&] {
        size_t count = 0;
        for (int step = 0; step < 3; ++step) {
            strike(digger, step);
            world.update({&digger});
            pictures.choose(things, still, painter, drawn);
            count += drawn.size();
        }
        return count;
    };
    const auto expectToLearn = [&](const char* after) {
        EXPECT_GE(turn(), 2u) << after;
        turn();
        turn();
        EXPECT_EQ(turn(), 0u) << after;
    };
    expectToLearn("at first");
    digger.setPlace({.at = {3, 0, -3}});
    expectToLearn("a walk");
    digger.setOutline(3, {});
    expectToLearn("another outline");
    digger.setFlash(0.5f);
    EXPECT_EQ(turn(), 3u) << "a flash is over before it would be kept";
}

TEST_F(KeptPicturesTest, NobodyCanTellThemFromTheThings) {
    struct Quarry {
        World world;
        Thing tower{world, "tower"}, left{world, "digger"}, right{world, "digger"};
        Quarry(ModelLibrary& models, const Camera& camera, const Light& light) : world(models) {
            world.camera = camera;
            world.light = light;
            world.ground = {Color::hex(0xfee9cf), Color::hex(0xc0a080), Color::hex(0x805020), Color::hex(0x60a060),
                            0.5f};
            tower.setPlace({.at = {3, 0, -2.4f}});
            left.setPlace({.at = {2.6f, 0, -3}});
            right.setPlace({.at = {3.3f, 0, -3.4f}});
            for (Thing* digger : {&left, &right}) {
                digger->setOutline(8, Color::hex(0xffffff));
                digger->setLively(true);
            }
        }
        void draw(int step) {
            strike(left, step);
            strike(right, step + 1);
            world.draw(240, 400);
        }
    };
    _light.movingShadow = _light.contact = Color::hex(0x806070);
    Quarry old(_models, _camera, _light);
    for (int step = 0; step < 60; ++step) old.draw(step);
    for (const float row : {3.f, 3.7f}) {  // also while the view scrolls
        old.world.camera.row = _camera.row = row;
        for (int step = 0; step < 3; ++step) {
            old.draw(step);
            const Picture kept = old.world.picture().read();
            Quarry fresh(_models, _camera, _light);
            for (int i = 0; i < 40; ++i) fresh.world.draw(240, 400);  // until the tower rests
            fresh.draw(step);
            const Picture drawn = fresh.world.picture().read();
            int different = 0;
            for (size_t i = 0; i < kept.pixels.size(); ++i)
                different += std::abs(kept.pixels[i] - drawn.pixels[i]) > 24;
            EXPECT_LT(different, 60) << "of 96,000, in step " << step << " at row " << row;
        }
    }
}

TEST(PictureStore, FillsItsPagesAndFreesThem) {
    const Device device(Device::Kind::Hidden, 100, 100);
    PictureStore store;
    std::vector<PictureStore::Room> rooms;
    for (int i = 0; i < 6; ++i) rooms.push_back(store.reserve(PictureStore::pageSize / 3, 2));
    EXPECT_EQ(rooms[2].page(), 0);
    EXPECT_EQ(rooms[3].page(), 1) << "a picture lies on one page";
    EXPECT_FALSE(store.reserve(PictureStore::pageSize / 3, 2)) << "both are full";
    rooms[1] = {};
    rooms[0] = {};
    const PictureStore::Room large = store.reserve(PictureStore::pageSize / 3 * 2, 2);
    ASSERT_TRUE(large);
    EXPECT_EQ(large.first(), 0) << "two gaps side by side are one";
    rooms.resize(3);
    EXPECT_FALSE(store.page(1).id());
    EXPECT_TRUE(store.page(0).id());
}
