#include "engine/draw/painter.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/game.h"
#include "engine/draw/device.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixel_region.h"
#include "engine/draw/sprites.h"
#include "engine/storage/files.h"
#include "engine/text/fonts.h"
#include "engine/text/layout.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static std::string svgOf(const char* content) {
    return std::string(R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="30">)") + content + "</svg>";
}

// Each test paints on a blank screen of 100 x 100 pixels.
struct PainterTest : testing::Test {
    Game game;
    Device device{Device::Kind::Offscreen, 100, 100};
    ContentFolder content{
        // Red with a green border of 10 pixels; the lower right corner is blue.
        {"frame.svg",
         svgOf(R"(<rect width="30" height="30" fill="#00ff00"/><rect x="10" y="10" width="10" height="10" )"
               R"(fill="#ff0000"/><rect x="20" y="20" width="10" height="10" fill="#0000ff"/>)")},
        {"white.svg", svgOf(R"(<rect width="30" height="30" fill="#ffffff"/>)")},
        {"disc.svg", svgOf(R"(<circle cx="15" cy="15" r="15" fill="#ffffff"/>)")},
        {"clear.svg", svgOf("")},
        {"ribbon.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="720">)"
                       R"(<rect width="1600" height="720" fill="#0000ff"/></svg>)"},
        {"sprites/slices.json", R"({"frame": [10, 10, 10, 10]})"},
        {"fonts.json", R"({"fonts": {"Dosis": {"file": "/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf"}},
                           "outline": {"color": "#ff0000", "width": 0.15, "largeSize": 90},
                           "languages": {"default": {"body": "Dosis"}}})"},
    };
    SpriteLibrary sprites;
    Painter painter{sprites};
    Drawing drawing;

    void SetUp() override { painter.begin(drawing, 1); }
    Picture finish() {
        painter.end();
        clear();
        painter.draw(drawing, device.screen());
        return device.read();
    }
    void clear() {
        Drawing black;
        painter.begin(black, 1);
        painter.fill({0, 0, 100, 100}, {0, 0, 0});
        painter.end();
        painter.draw(black, device.screen());
    }
};

// Returns the colour of a pixel as "#rrggbb". The y axis points up.
static std::string at(const Picture& picture, int x, int y) {
    const unsigned char* pixel = picture.at(x, picture.height - 1 - y);
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", pixel[0], pixel[1], pixel[2]);
    return text;
}

struct Probe {
    int x, y;
    std::string color;
};

static void expect(const Picture& picture, std::initializer_list<Probe> probes) {
    for (const auto& [x, y, color] : probes) EXPECT_EQ(at(picture, x, y), color) << "at " << x << ", " << y;
}

static const std::string black = "#000000", white = "#ffffff", red = "#ff0000", green = "#00ff00", blue = "#0000ff";

TEST_F(PainterTest, BordersKeepTheirSizeUnlessThereIsNoRoom) {
    painter.image(sprites.find("frame"), {0, 0, 100, 60});
    painter.image(sprites.find("frame"), {0, 70, 10, 10});
    expect(finish(), {{9, 30, green},
                      {16, 30, red},
                      {83, 30, red},
                      {50, 44, red},
                      {50, 50, green},
                      {91, 8, blue},
                      {50, 60, black},
                      {2, 72, green},
                      {7, 72, blue},
                      {10, 72, black}});
}

TEST_F(PainterTest, APictureFromAFileIsNotRaggedWhereItIsSmall) {
    Picture stripes(64, 64);  // columns, alternately white and transparent
    for (size_t i = 0; i < stripes.pixels.size(); ++i) stripes.pixels[i] = i / 4 % 2 ? 0 : 255;
    const std::string file = testing::TempDir() + "stripes.png";
    ASSERT_TRUE(stripes.writePng(file));
    const ContentFolder folder({{"stripes.png", readFile(file).value}});
    painter.image(sprites.find("stripes"), {10, 10, 9, 9});
    const Picture shown = finish();
    for (int x = 11; x < 18; ++x) EXPECT_EQ(at(shown, x, 14), "#808080") << x;
}

TEST_F(PainterTest, APictureWiderThanTheAtlasIsLessSharpOrMissing) {
    painter.image(sprites.find("ribbon"), {-1000, 40, 2148, 967});

    // a PNG keeps its size, so this one does not fit into the atlas
    const std::string file = testing::TempDir() + "photo.png";
    ASSERT_TRUE(Picture(2100, 40).writePng(file));
    const ContentFolder folder({{"photo.png", readFile(file).value}});
    const LogRecorder log;
    painter.image(sprites.find("photo"), {0, 0, 2100, 40});
    EXPECT_TRUE(log.has("no room for another picture of 2100 x 40"));
    expect(finish(), {{0, 50, blue}, {99, 99, blue}, {1, 39, black}});
}

TEST_F(PainterTest, ShowsAShareOfAnImage) {
    const Sprite& sprite = sprites.find("white");
    painter.image(sprite, {0, 0, 40, 40}, {.fill = ImageFill::Horizontal, .amount = 0.25f});
    painter.image(sprite, {50, 0, 40, 40}, {.fill = ImageFill::Vertical, .amount = 0.75f});
    painter.image(sprite, {0, 50, 40, 40}, {.fill = ImageFill::Radial, .amount = 0.3f});
    painter.image(sprite, {50, 50, 40, 40}, {.fill = ImageFill::Radial, .amount = 1});
    painter.image(sprites.find("frame"), {0, 92, 100, 8}, {.fill = ImageFill::Horizontal, .amount = 0.5f});
    expect(finish(), {{9, 39, white},
                      {10, 39, black},
                      {89, 29, white},
                      {89, 30, black},
                      {30, 80, white},
                      {38, 66, white},
                      {30, 52, black},
                      {10, 80, black},
                      {51, 51, white},
                      {69, 88, white},
                      {49, 96, green},
                      {50, 96, black}});
}

TEST_F(PainterTest, ClipsAndMasksLimitWhatIsInsideThem) {
    const Sprite& sprite = sprites.find("white");
    painter.pushClip({10, 10, 40, 40});
    painter.pushMask(sprites.find("disc"), {0, 0, 40, 40});
    painter.image(sprite, {0, 0, 100, 100}, {.color = Color::hex(0xff0000)});
    painter.pop();
    painter.image(sprite, {45, 0, 100, 20});
    painter.pop();
    painter.image(sprite, {90, 90, 10, 10});
    expect(finish(), {{20, 20, red},
                      {37, 37, black},
                      {20, 9, black},
                      {42, 20, black},
                      {49, 15, white},
                      {50, 15, black},
                      {49, 25, black},
                      {95, 95, white}});
}

TEST_F(PainterTest, FadesTowardsTheEdgesOfAnArea) {
    for (const bool isTurned : {false, true}) {
        SCOPED_TRACE(isTurned);
        painter.begin(drawing, 1);
        painter.pushClip({10, 10, 40, 80}, 20, 0);  // fades only towards the lower edge
        painter.pushClip({0, 0, 40, 100});          // a clip inside the fading one: its content must fade too
        if (isTurned) painter.setTransform({.x = {0, 1, 0}, .y = {-1, 0, 0}, .at = {100, 0, 0}});
        painter.image(sprites.find("white"), {0, 0, 100, 100});
        painter.pop();
        painter.pop();
        painter.setTransform({});
        painter.pushClip({50, 10, 40, 80}, 20, 40);
        painter.fill({50, 60, 50, 40}, {});
        painter.pop();
        expect(finish(), {{20, 9, black},
                          {20, 20, "#868686"},
                          {20, 25, "#c6c6c6"},
                          {20, 30, white},
                          {20, 89, white},
                          {20, 90, black},
                          {45, 50, black},
                          {60, 59, black},
                          {60, 60, "#bcbcbc"},
                          {60, 70, "#7c7c7c"},
                          {60, 90, black}});
    }
}

TEST_F(PainterTest, TransformsTurnAndFade) {
    painter.setTransform({.x = {0, 1, 0}, .y = {-1, 0, 0}, .at = {50, 0, 0}});  // rotated by 90° anticlockwise
    painter.setAlpha(0.5f);
    painter.image(sprites.find("white"), {0, 0, 80, 20});
    expect(finish(), {{40, 70, "#808080"}, {40, 10, "#808080"}, {28, 10, black}, {52, 10, black}, {40, 83, black}});
}

// A rotated image must not show its neighbours in the atlas. The first image is next to a white area, and later ones
// may be next to the remains of evicted images.
TEST_F(PainterTest, ATurnedPictureShowsNothingOfWhatLiesBesideItInTheAtlas) {
    const Vec3 right{0.96f, 0.28f, 0}, up{-0.28f, 0.96f, 0};
    for (int i = 0; i < 64; ++i) {
        painter.setTransform({.x = right * 3.f, .y = up * 3.f, .at = {20 + float(i % 8) / 8, 5 + float(i) / 64, 0}});
        painter.image(sprites.find("clear"), {0, 0, 25, 25});
    }
    const Picture picture = finish();
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 100; ++x) ASSERT_EQ(at(picture, x, y), black) << "at " << x << ", " << y;
}

TEST_F(PainterTest, MovedAndColouredCharactersAreDrawnThatWay) {
    Fonts fonts;
    TextLayout text;
    text.write("<color=#ff0000>l</color>l", {.size = 60}, fonts, sprites);
    text.place({100, 100});
    const auto middle = [&](size_t i) { return text.characters[i].box.center(); };
    const Vec2 first = middle(0), second = middle(1);
    for (Vec2& corner : text.characters[1].corners) corner += {40, -20};
    for (Color8& color : text.characters[1].colors) color = {0, 0, 255};
    painter.text(text, {});
    expect(finish(), {{int(first.x), int(first.y), red},
                      {int(second.x), int(second.y), black},
                      {int(second.x) + 40, int(second.y) - 20, blue}});
}

TEST_F(PainterTest, AFadingTextDoesNotShowItsOutlineThroughItsLetters) {
    Fonts fonts;
    TextLayout text;
    text.write("ll", {.size = 60, .isOutlined = true}, fonts, sprites);
    text.place({100, 100});
    const Vec2 first = text.characters[0].box.center(), second = text.characters[1].box.center();
    ASSERT_GT(text.outlineWidth(), 0);
    painter.setAlpha(0.5f);
    painter.text(text, {});
    painter.fill({0, 0, 4, 4}, {0, 0, 1});
    expect(finish(),
           {{int(first.x), int(first.y), "#808080"}, {int(second.x), int(second.y), "#808080"}, {2, 2, "#000080"}});
}

// Fading texts share a layer if they do not overlap.
TEST_F(PainterTest, FadingTextsLookTheSameWhereverOthersFade) {
    Fonts fonts;
    TextLayout text;
    text.write("l", {.size = 60, .isOutlined = true}, fonts, sprites);
    text.place({100, 100});
    // the second overlaps the first, and the fourth overlaps the third
    const Vec2 places[] = {{-30, 0}, {-25, 5}, {30, 0}, {28, -8}};
    painter.setAlpha(0.5f);
    for (const Vec2 place : places) painter.text(text, place);
    const Picture together = finish();

    clear();
    for (const Vec2 place : places) {
        painter.begin(drawing, 1);
        painter.setAlpha(0.5f);
        painter.text(text, place);
        painter.end();
        painter.draw(drawing, device.screen());
    }
    EXPECT_EQ(together.pixels, device.read().pixels);
}

// Glyphs are created while a popup is still transparent, so that they do not delay its fade-in. If they were missing,
// `record` would call `paint` twice.
TEST_F(PainterTest, LettersAreMadeReadyWhileTheyAreStillTransparent) {
    Fonts fonts;
    TextLayout text;
    text.write("Abcdefghijklmn", {.size = 13, .isOutlined = true}, fonts, sprites);
    text.place({100, 100});
    int paintings = 0;
    const auto paint = [&](float alpha) {
        ++paintings;
        painter.setAlpha(alpha);
        painter.text(text, {});
    };
    painter.prepare(1, [&] { paint(0); });
    paintings = 0;
    PixelRegion changes;
    painter.record(drawing, 1, changes, [&] { paint(1); });
    EXPECT_EQ(paintings, 1);
}

// If many glyphs are missing, `record` creates most of them on other threads. They must look the same as those that are
// created on this thread.
TEST_F(PainterTest, LettersLookTheSameWhoeverMakesThem) {
    Fonts fonts;
    TextLayout text;
    text.write("Abcdefghijklmn", {.size = 13, .isOutlined = true}, fonts, sprites);
    text.place({100, 100});
    PixelRegion changes;
    painter.record(drawing, 1, changes, [&] { painter.text(text, {0.3f, 0}); });
    clear();
    painter.draw(drawing, device.screen());
    const Picture recorded = device.read();

    Painter alone(sprites);
    alone.begin(drawing, 1);
    alone.text(text, {0.3f, 0});
    alone.end();
    clear();
    alone.draw(drawing, device.screen());
    EXPECT_EQ(recorded.pixels, device.read().pixels);
}

// A recorded drawing must survive while far more images pass through the atlas than fit into it.
TEST_F(PainterTest, AKeptDrawingOutlivesItsPicturesInTheAtlas) {
    painter.image(sprites.find("frame"), {0, 0, 30, 30});
    painter.end();
    Drawing other;
    for (int i = 0; i < 150; ++i) {
        painter.begin(other, 1);
        painter.image(sprites.find("white"), {0, 0, 250.f + i, 250.f + i});
        painter.end();
    }
    clear();
    painter.draw(drawing, device.screen());
    expect(device.read(), {{15, 15, red}, {5, 15, green}, {25, 5, blue}});
}

// Adds backgrounds, sprites and glyphs in mixed order, as a game would.
TEST(Atlas, PacksPicturesOfAllSizesClosely) {
    Game game;
    Device device{Device::Kind::Offscreen, 100, 100};
    Atlas atlas;
    static constexpr struct {
        int width, height, count;
    } kinds[] = {{540, 960, 9}, {270, 120, 53}, {60, 70, 267}, {12, 16, 1600}};
    std::vector<Rect> taken;
    unsigned next = 0;
    for (int round = 0; round < 20; ++round) {
        for (const auto& [width, height, count] : kinds) {
            for (int i = count * round / 20; i < count * (round + 1) / 20; ++i) {
                const AtlasPart& part = atlas.add({.glyph = ++next}, Picture(width + i % 3, height + i % 5));
                taken.push_back({float(part.x), float(part.y), float(part.width), float(part.height)});
            }
        }
    }
    EXPECT_EQ(atlas.texture().height(), 5460);  // the images cover about 70% of this
    for (size_t i = 0; i < taken.size(); ++i) {
        for (size_t j = 0; j < i; ++j) {
            const Rect common = taken[i].intersection(taken[j]);
            ASSERT_FALSE(common.width > 0 && common.height > 0) << i << " lies on " << j;
        }
    }
}

// In a long session, every band may end up with an image that is still shown.
TEST(Atlas, DoesNotGrowBecauseAllOfItIsHeld) {
    Device device(Device::Kind::Offscreen, 10, 10);
    Atlas atlas;
    const Picture picture(400, 400);
    std::vector<std::shared_ptr<AtlasBand>> held;
    for (unsigned i = 0; i < 300; ++i) {
        atlas.makeRoom();
        std::erase_if(held, [](const auto& band) { return band->isEvicted; });
        AtlasBand* band = atlas.add({.glyph = i}, picture).band;
        if (std::ranges::find(held, band, &std::shared_ptr<AtlasBand>::get) == held.end())
            held.push_back(band->shared_from_this());
    }
    EXPECT_EQ(atlas.texture().height(), 5460);

    // Within a frame, the first large image takes room that no drawing holds. The second one evicts a held band.
    const Picture large(2000, 1300);
    const auto last = atlas.add({.glyph = 300}, large).band->shared_from_this();
    EXPECT_FALSE(atlas.hasEvictedBand());
    atlas.add({.glyph = 301}, large);
    EXPECT_TRUE(atlas.hasEvictedBand());
    EXPECT_EQ(atlas.texture().height(), 5460);
}

TEST(Atlas, GivesUpOnlyWhatNobodyHolds) {
    Device device(Device::Kind::Offscreen, 10, 10);
    Atlas atlas;
    const Picture picture(900, 900);
    const std::shared_ptr<AtlasBand> held = atlas.add({.glyph = 0}, picture).band->shared_from_this();
    for (unsigned i = 1; i < 60; ++i) ASSERT_NE(atlas.add({.glyph = i}, picture).band, nullptr);
    EXPECT_LE(atlas.texture().height(), 5460);
    EXPECT_NE(atlas.find({.glyph = 0}), nullptr);
    EXPECT_EQ(atlas.find({.glyph = 2}), nullptr);
    EXPECT_NE(atlas.find({.glyph = 59}), nullptr);

    // While a window is being resized, its tallest images are created again for each size.
    for (int i = 0; i < 4; ++i) atlas.add({.glyph = 60u + i}, Picture(1100, 1400 + 10 * i));
    EXPECT_LE(atlas.texture().height(), 5460 + 2 * 1364);
}

// LongDrivers also runs this with a driver that has no glCopyImageSubData.
TEST(Atlas, KeepsItsPicturesWhenItGrows) {
    const Device device(Device::Kind::Offscreen, 10, 10);
    Atlas atlas;
    Picture picture(90, 70);
    for (size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i] = i % 4 == 3 ? 255 : static_cast<unsigned char>(i * 37 % 251);
    const AtlasPart part = atlas.add({.glyph = 0}, picture);
    std::vector held{part.band->shared_from_this()};
    const int height = atlas.texture().height();
    for (unsigned i = 1; i < 4; ++i)
        held.push_back(atlas.add({.glyph = i}, Picture(2000, 1400)).band->shared_from_this());
    ASSERT_GT(atlas.texture().height(), height);

    unsigned surface = 0;
    glGenFramebuffers(1, &surface);
    glBindFramebuffer(GL_FRAMEBUFFER, surface);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, atlas.texture().id(), 0);
    Picture kept(picture.width, picture.height);
    glReadPixels(part.x, part.y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, kept.pixels.data());
    glDeleteFramebuffers(1, &surface);
    EXPECT_TRUE(kept.pixels == picture.pixels);
}
