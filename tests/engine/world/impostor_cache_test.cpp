#include "engine/world/drawing/impostor_cache.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>

#include "engine/draw/device.h"
#include "engine/world/drawing/static_world_cache.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/models/library.h"
#include "engine/world/thing.h"
#include "engine/world/world.h"
#include "support/content_folder.h"

static void strike(Thing& digger, int step) {
    digger.setPose({{}, {.at = {0, 0.1f * float(step % 3), 0}}, {}, {.at = {0, 0.3f * float(step % 3), 0.2f}}});
}

class ImpostorsTest : public testing::Test {
protected:
    ContentFolder _content{{"models/test.json", R"({
        "tower": {"nodes": [{"shape": "box", "size": [0.8, 1.5, 0.8], "bevel": 0.1, "color": "#d04040"}]},
        "digger": {"vars": {"coat": "#4040d0", "hat": 0.01}, "nodes": [
            {"name": "body", "shape": "sphere", "radius": 0.4, "at": [0, 0.4, 0], "color": "$coat"},
            {"name": "head", "shape": "sphere", "radius": 0.3, "at": [0, 1, 0], "color": "#40d040"},
            {"name": "hand", "shape": "sphere", "radius": 0.2, "at": [0.5, 0.5, 0], "color": "#d0d040"},
            {"name": "tool", "shape": "sphere", "radius": 0.2, "at": [0.7, 0.7, 0], "color": "#d0d0d0"},
            {"shape": "box", "size": ["$hat", "$hat", "$hat"], "at": [0, 1.4, 0], "color": "#202020"}]}})"}};
    Device _device{Device::Kind::Offscreen, 240, 400};
    ModelLibrary _models;
    Camera _camera{3, 3, 50, 7};
    Light _light{.direction = {-0.4f, 0.7f, 0.6f},
                 .shadowDirection = {-0.45f, 0.85f, 0.3f},
                 .movingShadow = Color::hex(0x806070),
                 .contact = Color::hex(0x806070)};
};

TEST_F(ImpostorsTest, AreShownFromTheThirdTurnOnAndGivenUpWithTheirReason) {
    World world(_models);
    Thing digger(world, "digger");
    const std::vector<const Thing*> things{&digger};
    std::vector<const Thing*> drawn;
    StaticWorldCache staticCache;
    WorldPainter painter;
    ImpostorCache impostors;
    const RenderTarget frame(240, 400, {.samples = StaticWorldCache::samples, .depth = true});
    staticCache.setView(_camera, _light, {}, 240, 400);
    staticCache.repair(painter, {});
    const auto turn = [&] {
        size_t count = 0;
        for (int step = 0; step < 3; ++step) {
            strike(digger, step);
            world.update({&digger});
            impostors.choose(things, staticCache, painter, frame, drawn);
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

// Two workers dig side by side, partly hidden by a tower. After a while, they are drawn as impostors.
struct TwoDiggers {
    World world;
    int width = 240, height = 400;
    Thing tower{world, "tower"}, left{world, "digger"}, right{world, "digger"};
    std::unique_ptr<Thing> another;

    TwoDiggers(ModelLibrary& models, const Camera& camera, const Light& light) : world(models) {
        world.camera = camera;
        world.light = light;
        world.ground = {Color::hex(0xfee9cf), Color::hex(0xc0a080), Color::hex(0x805020), Color::hex(0x60a060), 0.5f};
        tower.setPlace({.at = {3, 0, -2.4f}});
        left.setPlace({.at = {2.6f, 0, -3}});
        right.setPlace({.at = {3.3f, 0, -3.4f}});
        for (Thing* digger : {&left, &right}) {
            digger->setOutline(8, Color::hex(0xffffff));
            digger->setLively(true);
        }
    }
    Picture draw(int step) {
        strike(left, step);
        strike(right, step + 1);
        world.draw(width, height);
        return world.picture().read();
    }
    void rest() {
        for (int i = 0; i < 40; ++i) world.draw(width, height);
    }
};

static Json with(const char* variable, const Json& value) {
    Json variables = Json::object();
    variables.set(variable, value);
    return variables;
}

static int differentBytes(const Picture& a, const Picture& b) {
    if (a.pixels.size() != b.pixels.size()) return 1e9;
    int count = 0;
    for (size_t i = 0; i < a.pixels.size(); ++i) count += std::abs(a.pixels[i] - b.pixels[i]) > 24;
    return count;
}

TEST_F(ImpostorsTest, NobodyCanTellThemFromTheThings) {
    TwoDiggers old(_models, _camera, _light);
    for (int step = 0; step < 60; ++step) old.draw(step);
    for (const float row : {3.f, 3.7f}) {  // also after the view has scrolled
        old.world.camera.row = _camera.row = row;
        for (int step = 0; step < 3; ++step) {
            const Picture kept = old.draw(step);
            TwoDiggers fresh(_models, _camera, _light);
            fresh.rest();
            EXPECT_LT(differentBytes(kept, fresh.draw(step)), 60) << "of 96,000, in step " << step << " at row " << row;
        }
    }
}

TEST_F(ImpostorsTest, ShowAtOnceWhatChanges) {
    const struct {
        const char* what;
        void (*make)(TwoDiggers&);
    } changes[] = {
        {"an outfit", [](TwoDiggers& place) { place.left.setModel("digger", with("coat", "#f02020")); }},
        {"an accessory", [](TwoDiggers& place) { place.right.setModel("digger", with("hat", 0.3)); }},
        {"an outline", [](TwoDiggers& place) { place.left.setOutline(8, Color::hex(0x2020ff)); }},
        {"a flash", [](TwoDiggers& place) { place.left.setFlash(0.7f); }},
        {"its end", [](TwoDiggers& place) { place.left.setFlash(0); }},
        {"no shadow", [](TwoDiggers& place) { place.right.setShadow(false); }},
        {"what comes in front",
         [](TwoDiggers& place) {
             place.another = std::make_unique<Thing>(place.world, "tower");
             place.another->setPlace({.at = {3.6f, 0, -2.7f}});
         }},
        {"what goes", [](TwoDiggers& place) { place.another.reset(); }},
        {"the evening", [](TwoDiggers& place) { place.world.light.key = Color::hex(0x804020); }},
        {"a smaller window", [](TwoDiggers& place) { place.width = 180, place.height = 300; }},
        {"a merge", [](TwoDiggers& place) { place.left.setVisible(false); }},
    };
    TwoDiggers old(_models, _camera, _light);
    for (size_t count = 1; count <= std::size(changes); ++count) {
        for (int step = 0; step < 30; ++step) old.draw(step);  // until the diggers are drawn as impostors
        changes[count - 1].make(old);
        TwoDiggers fresh(_models, _camera, _light);
        for (size_t i = 0; i < count; ++i) changes[i].make(fresh);
        fresh.rest();
        EXPECT_LT(differentBytes(old.draw(1), fresh.draw(1)), 90) << changes[count - 1].what;
    }
}

TEST_F(ImpostorsTest, AreFoundOnEachOfTheirPages) {
    static constexpr int poses = 80;
    TwoDiggers old(_models, _camera, _light), fresh(_models, _camera, _light);
    for (TwoDiggers* place : {&old, &fresh}) {
        place->width = 720;
        place->height = 1200;
        place->rest();
    }
    const auto draw = [](TwoDiggers& place, int step) {
        for (Thing* digger : {&place.left, &place.right})
            digger->setPose({{}, {}, {}, {.at = {0, 0.015f * float(step), 0}}});
        place.world.draw(place.width, place.height);
    };
    for (int step = 0; step < 3 * poses; ++step) draw(old, step % poses);
    ASSERT_GT(old.world.impostorPages(), size_t(ImpostorAtlas::pagesOfTexture));
    for (int step = 0; step < poses; step += 8) {
        draw(old, step);
        draw(fresh, step);
        EXPECT_LT(differentBytes(old.world.picture().read(), fresh.world.picture().read()), 600) << "in pose " << step;
    }
}

// The thing hovers, so its contact shadow is on the ground, away from the thing itself.
TEST_F(ImpostorsTest, AContactShadowGoesWithItsThing) {
    const struct {
        int steps;  // after 2 steps, the thing is still drawn as a model; after 60, as an impostor
        bool walksOn;
    } cases[] = {{2, false}, {60, false}, {60, true}};
    for (const auto [steps, walksOn] : cases) {
        TwoDiggers place(_models, _camera, _light);
        place.left.setVisible(false);
        place.right.setVisible(false);
        place.rest();
        const Picture before = place.draw(0);
        place.left.setShadow(false);
        place.left.setPlace({.at = {1, 3, -3}});
        place.left.setVisible(true);
        for (int step = 0; step < steps; ++step) place.draw(step);
        if (walksOn) {
            place.left.setPlace({.at = {4, 3, -2}});
            place.draw(0);
        }
        place.left.setVisible(false);
        EXPECT_TRUE(place.draw(0).pixels == before.pixels) << "after " << steps << " steps, walks on: " << walksOn;
    }
}

TEST_F(ImpostorsTest, TakeNoMemoryForWhoHasGone) {
    World world(_models);
    world.camera = _camera;
    auto digger = std::make_unique<Thing>(world, "digger");
    digger->setLively(true);
    for (int step = 0; step < 60; ++step) world.draw(240, 400);
    EXPECT_EQ(world.impostorPages(), 1u);
    digger.reset();
    EXPECT_EQ(world.impostorPages(), 0u);
}

TEST(ImpostorAtlas, FillsItsPagesAndFreesThem) {
    const Device device(Device::Kind::Offscreen, 100, 100);
    ImpostorAtlas atlas;
    std::vector<ImpostorAtlas::Room> rooms;
    for (int i = 0; i < 6; ++i) rooms.push_back(atlas.reserve(ImpostorAtlas::pageSize / 3, 2));
    EXPECT_EQ(rooms[2].page(), 0);
    EXPECT_EQ(rooms[3].page(), 1) << "an impostor lies on one page";
    EXPECT_FALSE(atlas.reserve(ImpostorAtlas::pageSize / 3, 2)) << "both are full";
    rooms[1] = {};
    rooms[0] = {};
    ImpostorAtlas::Room large = atlas.reserve(ImpostorAtlas::pageSize / 3 * 2, 2);
    ASSERT_TRUE(large);
    EXPECT_EQ(large.first(), 0) << "two gaps side by side are one";
    rooms.resize(3);
    EXPECT_EQ(atlas.pages(), 2) << "one is still in use";
    rooms.clear();
    large = {};
    EXPECT_EQ(atlas.pages(), 0);
}

TEST(ImpostorAtlas, KeepsItsImpostorsWhenItGrows) {
    const Device device(Device::Kind::Offscreen, 100, 100);
    static constexpr int side = ImpostorAtlas::side;
    const RenderTarget surface(side, 4, {.bytes = true});
    surface.bind();
    glClearColor(1, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    ImpostorAtlas atlas;
    const ImpostorAtlas::Room before = atlas.reserve(side / 2, 9), first = atlas.reserve(3 * side, 9);
    atlas.fill(first, surface, 0);
    const ImpostorAtlas::Room others = atlas.reserve(ImpostorAtlas::pageSize, 9), third = atlas.reserve(side, 9);
    atlas.fill(third, surface, 0);

    const auto pixel = [&atlas](const ImpostorAtlas::Room& room, int place) {
        GLint texture = 0;
        atlas.bind(0, room.page());
        glGetIntegerv(GL_TEXTURE_BINDING_2D_ARRAY, &texture);
        glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GLuint(texture), 0,
                                  room.page() % ImpostorAtlas::pagesOfTexture);
        uint32_t color = 0;
        place += room.first();
        glReadPixels(place % side, place / side, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &color);
        return color;
    };
    surface.bind();
    for (const int place : {0, side / 2, 3 * side - 1}) EXPECT_EQ(pixel(first, place), 0xffff00ffu) << place;
    EXPECT_EQ(pixel(first, -1), 0u) << "it belongs to another impostor";
    EXPECT_EQ(pixel(third, 0), 0xffff00ffu);
}
