#include <GLES3/gl3.h>

#include <cstring>
#include <functional>
#include <memory>
#include <utility>

#include "canvas_fixture.h"
#include "engine/canvas/backdrop.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/texts.h"
#include "engine/canvas/title_label.h"
#include "engine/draw/device.h"
#include "engine/particles/particle_system.h"
#include "engine/scene/prefab.h"
#include "engine/storage/files.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

// Draws boxes in plain colours on a screen of 54 x 96 pixels. A pixel is 20 canvas units.
struct DrawingTest : testing::Test {
    Device device{Device::Kind::Offscreen, 54, 96};
    Game game;
    Scope scope{"Test"};
    SceneObject* root;

    DrawingTest() {
        Screen::current().resize({54, 96});
        root = &addCanvas("Canvas");
    }
    SceneObject& addCanvas(const char* name) {
        auto* canvas = new SceneObject(scope, name);
        canvas->add<Canvas>();
        return *canvas;
    }
    Image& add(SceneObject& parent, const char* name, const Rect& pixels, Color color) {
        SceneObject& object = parent.addChild(name);
        object.rectangle()->setAnchors({0, 0}, {0, 0});
        object.rectangle()->setPivot({0, 0});
        object.rectangle()->setAnchoredPosition(Vec2{pixels.x, pixels.y} * 20);
        object.rectangle()->setSize(pixels.size() * 20);
        Image& image = object.add<Image>();
        image.setColor(color);
        return image;
    }
    // Draws a frame and returns a pixel's colour: red, green and blue from 0 to 5. (0, 0) is the lower left corner.
    std::string at(int x, int y) {
        game.frame(0.01);
        Screen::current().draw(device.screen());
        const Picture picture = device.read();
        const unsigned char* pixel = picture.at(x, 95 - y);
        return format("{} {} {}", pixel[0] / 51, pixel[1] / 51, pixel[2] / 51);
    }
};

// Effects in front of the world's objects are drawn on a canvas that stays at the world's origin. They must remain
// visible when the camera has moved far away from there.
TEST_F(DrawingTest, ShowsEffectsOfTheWorldHoweverFarTheCameraHasGone) {
    auto& effect = (new SceneObject(scope, "Effect"))->add<ParticleSystem>();
    ASSERT_TRUE(fromJson(effect.settings, R"({"inFront": true, "sprite": "confetti", "colors": ["#ff0000"],
        "bursts": [{"count": 1}], "speed": 0, "radius": 0, "size": 6, "lifetime": 9, "rotation": 0})",
                         {"test"}));
    const std::string nothing = at(27, 48);
    for (const float z : {0.f, 100.f}) {
        SCOPED_TRACE(z);
        Screen::current().setView(Matrix::of({27, 48 - 10 * z, 0}, Quat(), {10, 10, 1}));
        effect.object().setPosition({0, z, 0});
        effect.clear();
        effect.play();
        EXPECT_NE(at(27, 48), nothing);
    }
}

TEST_F(DrawingTest, AListFadesAtAnEdgeBeyondWhichItGoesOn) {
    const ContentFolder content(
        {{"List.json", R"({"components": {"Canvas": {}, "Image": {"color": "#000000"}}, "children": [{
        "name": "List", "components": {"Rectangle": {"size": [800, 800]}, "Mask": {}, "ScrollView": {"content": "Rows", "fading": 200}},
        "children": [{"name": "Rows", "components": {"Rectangle": {"anchor": "Top", "size": [0, 2000]}, "Image": {"color": "#ffffff"}}}]
    }]})"}});
    SceneObject& list = spawn("List", scope);
    auto& view = *list.getBelow<ScrollView>();
    const std::string none = "0 0 0", half = "2 2 2", all = "5 5 5";
    const auto shown = [this] { return std::vector{at(27, 28), at(27, 33), at(27, 48), at(27, 62), at(27, 67)}; };
    view.setVerticalPosition(1);
    game.frame(0.01);
    EXPECT_EQ(shown(), (std::vector{none, half, all, all, all})) << "from the lower edge to the upper one";
    view.setVerticalPosition(0.5f);
    game.frame(0.01);
    EXPECT_EQ(shown(), (std::vector{none, half, all, half, none}));
    view.setVerticalPosition(0);
    game.frame(0.01);
    EXPECT_EQ(shown(), (std::vector{all, all, all, half, none}));
}

// A RawImage downscales a large sprite to the size at which it is shown. It must look the same as the full-size sprite.
TEST_F(DrawingTest, ARawImageLooksLikeItsWholePicture) {
    Picture picture(81, 144);
    for (size_t i = 0; i < picture.pixels.size(); ++i) picture.pixels[i] = i % 4 == 3 ? 255 : (i * i / 7) % 251;
    const std::string file = testing::TempDir() + "large.png";
    ASSERT_TRUE(picture.writePng(file));
    const ContentFolder content({{"large.png", readFile(file).value}});
    Texture whole(picture);
    RawImage& image = root->addChild("Picture").add<RawImage>();
    const auto looksWith = [&](const Vec2& screen) {
        Screen::current().resize(screen);
        image.rectangle().setSize({1080, 1920});
        Picture looks[2];
        for (Picture& look : looks) {
            image.setTexture(&look == looks ? &whole : nullptr);
            game.frame(0.01);
            Screen::current().draw(device.screen());
            look = device.read();
        }
        int worst = 0;
        for (size_t i = 0; i < looks[0].pixels.size(); ++i)
            worst = std::max(worst, std::abs(looks[0].pixels[i] - looks[1].pixels[i]));
        return worst;
    };
    image.setSprite("large");
    EXPECT_LE(looksWith({27, 48}), 2);
    EXPECT_LE(looksWith({54, 96}), 2) << "after the window has grown";

    image.object().setActive(false);
    RawImage& odd = root->addChild("Odd").add<RawImage>();
    odd.setSprite("large");
    odd.rectangle().setSize(Vec2{49.4f, 86.4f} * 20);  // from pixel 2.3 to 51.7
    game.frame(0.01);
    Screen::current().draw(device.screen());
    const Picture shown = device.read(), exact = picture.shrunk(49, 86);
    int worst = 0;
    for (int y = 0; y < exact.height; ++y)
        for (int i = 0; i < exact.width * 4; ++i)
            worst = std::max(worst, std::abs(shown.at(2, y + 5)[i] - exact.at(0, y)[i]));
    EXPECT_LE(worst, 2) << "it is blurred where its size is no whole number of pixels";
}

TEST_F(DrawingTest, WhatIsHalfClearBlendsInARawImageAsInAnImage) {
    const ContentFolder content({{"veil.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400">
        <rect width="400" height="400" fill="#ffffff" fill-opacity="0.4"/></svg>)"}});
    add(*root, "Ground", {0, 0, 54, 96}, {1, 0, 0});
    add(*root, "Image", {0, 0, 20, 20}, {1, 1, 1}).setSprite("veil");
    RawImage& raw = root->addChild("Raw").add<RawImage>();
    raw.rectangle().setSize({400, 400});
    raw.setSprite("veil");
    EXPECT_EQ(at(10, 10), "5 2 2");
    EXPECT_EQ(at(27, 48), "5 2 2");
}

// A panorama's texture is uploaded in strips over several frames. If it is shown earlier, it must still be complete,
// with its copies on both sides.
TEST_F(DrawingTest, APanoramaIsWholeWheneverItIsSeen) {
    Picture picture(18, 96);
    for (int y = 0; y < picture.height; ++y)
        for (int i = 0; i < picture.width * 4; ++i) picture.at(0, y)[i] = i % 4 == 3 ? 255 : y + i;
    const std::string file = testing::TempDir() + "scene.png";
    ASSERT_TRUE(picture.writePng(file));
    const ContentFolder content({{"scene.png", readFile(file).value}});
    Screen::current().draw(device.screen());
    for (const int framesBefore : {0, 1, 2, 10}) {
        SCOPED_TRACE(framesBefore);
        SceneObject& object = root->addChild("Scene");
        Panorama& scene = object.add<Panorama>();
        scene.rectangle().setSize({1080, 1920});
        object.setActive(false);
        scene.setSprite("scene");
        scene.prefetch();
        for (int i = 0; i < framesBefore; ++i) game.frame(0.01);
        object.setActive(true);
        game.frame(0.01);
        Screen::current().draw(device.screen());
        const Picture shown = device.read();
        for (int y = 0; y < 96; ++y)
            for (int x = 0; x < 54; ++x) ASSERT_EQ(std::memcmp(shown.at(x, y), picture.at(x % 18, y), 4), 0) << x << y;
        object.destroy();
        game.frame(0.01);
    }
}

// The images of all canvases share an atlas. If a new image evicts one that another canvas shows, that canvas must be
// redrawn in the same frame.
TEST_F(DrawingTest, APictureThatNeedsRoomSpoilsNoOther) {
    const std::string file = testing::TempDir() + "plain.png";
    const auto plain = [&file](int shade) {
        Picture picture(1000, 1300);  // two of these fill a band of the atlas
        std::ranges::fill(picture.pixels, static_cast<unsigned char>(shade));
        for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
        EXPECT_TRUE(picture.writePng(file));
        return readFile(file).value;
    };
    const std::string other = plain(255);
    const ContentFolder content({{"1.png", plain(40)},
                                 {"2.png", plain(80)},
                                 {"3.png", plain(120)},
                                 {"4.png", plain(160)},
                                 {"5.png", plain(200)},
                                 {"6.png", plain(240)},
                                 {"x1.png", other},
                                 {"x2.png", other},
                                 {"x3.png", other},
                                 {"x4.png", other}});
    const auto show = [&](int place, const std::string& name) -> SceneObject& {
        SceneObject& canvas = addCanvas(name.c_str());
        add(canvas, "Picture", {float(place - 1) * 9, 0, 9, 12}, {1, 1, 1}).setSprite(name);
        return canvas;
    };
    const auto draw = [&] {
        game.frame(0.01);
        Screen::current().draw(device.screen());
    };
    for (int i = 1; i <= 4; ++i) {
        show(i, std::to_string(i));
        SceneObject& beside = show(i, "x" + std::to_string(i));
        draw();
        beside.setActive(false);  // hidden, but its image still takes up room in the atlas
    }
    for (int i = 5; i <= 6; ++i) show(i, std::to_string(i));
    draw();
    const Picture seen = device.read();
    for (int i = 1; i <= 6; ++i) EXPECT_EQ(*seen.at(i * 9 - 5, 90), i * 40);
}

// Images are created again for each window size. With Mesa, the atlas has no room for eight images of this height, so
// the new ones must replace the old ones.
TEST_F(DrawingTest, PicturesForANewSizeOfTheWindowTakeTheRoomOfTheOldOnes) {
    const std::string file = R"(<svg xmlns="http://www.w3.org/2000/svg" width="1080" height="1920"/>)";
    const ContentFolder content({{"1.svg", file}, {"2.svg", file}, {"3.svg", file}, {"4.svg", file}});
    for (const char* name : {"1", "2", "3", "4"}) add(*root, name, {0, 0, 54, 96}, {1, 1, 1}).setSprite(name);
    const LogRecorder log;
    for (const float height : {1920.f, 1936.f}) {
        Screen::current().resize({height * 9 / 16, height});
        game.frame(0.01);
        Screen::current().draw(device.screen());
    }
    EXPECT_FALSE(log.has("no room"));
}

TEST_F(DrawingTest, FollowsChangesOrderGroupsAndMasks) {
    add(*root, "Floor", {0, 0, 54, 96}, {0, 0, 0});
    Image& red = add(*root, "Red", {10, 10, 20, 20}, {1, 0, 0});
    Image& green = add(*root, "Green", {20, 10, 20, 20}, {0, 1, 0});
    EXPECT_EQ(at(25, 15), "0 5 0");
    red.object().setSiblingIndex(2);
    EXPECT_EQ(at(25, 15), "5 0 0");
    red.object().setPosition({10, 50, 0});
    EXPECT_EQ(at(25, 15), "0 5 0");
    EXPECT_EQ(at(25, 55), "5 0 0");

    Image& blue = add(green.object(), "Blue", {0, 0, 30, 10}, {0, 0, 1});
    auto& group = green.object().add<CanvasGroup>();
    EXPECT_EQ(at(45, 15), "0 0 5");
    green.object().add<Mask>();
    EXPECT_EQ(at(45, 15), "0 0 0");
    group.setAlpha(0.6f);
    blue.object().add<CanvasGroup>().setAlpha(0.5f);
    EXPECT_EQ(at(25, 25), "0 3 0");
    EXPECT_EQ(at(25, 15), "0 2 1") << "0.3 of blue over 0.6 of green";
    blue.object().setActive(false);
    EXPECT_EQ(at(25, 15), "0 3 0");
    green.setEnabled(false);
    EXPECT_EQ(at(25, 25), "0 0 0");
}

TEST_F(DrawingTest, CanvasesLieOverOneAnother) {
    add(*root, "Low", {0, 0, 54, 96}, {1, 0, 0});
    SceneObject& front = addCanvas("Front");
    add(front, "Front", {0, 0, 54, 96}, {0, 1, 0});
    EXPECT_EQ(at(5, 5), "0 5 0");
    front.get<Canvas>()->setOrder(-1);
    EXPECT_EQ(at(5, 5), "5 0 0");

    // A canvas in front of all others must still fade with the group that it is in.
    SceneObject& faded = root->addChild("Faded");
    Image& lifted = add(faded, "Lifted", {0, 0, 10, 10}, {0, 0, 1});
    lifted.object().add<Canvas>().setOrder(99);
    EXPECT_EQ(at(5, 5), "0 0 5");
    faded.add<CanvasGroup>().setAlpha(0.4f);
    EXPECT_EQ(at(5, 5), "3 0 2");
    lifted.object().get<Canvas>()->setEnabled(false);
    EXPECT_EQ(at(5, 5), "5 0 0");
}

// The curtain is transparent here, so that anything drawn behind it would be visible.
TEST_F(DrawingTest, WhatLiesBehindACurtainIsMadeReadyAndNotDrawn) {
    std::unique_ptr<ContentFolder> content(new ContentFolder{
        {"sprites/slices.json", "{}"},
        {"sprites/red.svg",
         R"(<svg xmlns="http://www.w3.org/2000/svg" width="54" height="96"><rect width="54" height="96" fill="red"/></svg>)"}});
    add(*root, "Floor", {0, 0, 54, 96}, {0, 1, 0});
    EXPECT_EQ(at(5, 5), "0 5 0");
    Canvas& curtain = *addCanvas("Curtain").get<Canvas>();
    curtain.setCoversAll(true);
    add(*root, "Blue", {0, 0, 54, 96}, {0, 0, 1});
    Image& popup = add(*root, "Popup", {0, 0, 54, 96}, {1, 1, 1});
    popup.setSprite("red");
    auto& group = popup.object().add<CanvasGroup>();
    group.setAlpha(0);
    EXPECT_EQ(at(5, 5), "0 5 0");

    content.reset();
    curtain.setCoversAll(false);
    EXPECT_EQ(at(5, 5), "0 0 5");
    group.setAlpha(1);
    EXPECT_EQ(at(5, 5), "5 0 0") << "its file is not read any more";
}

// Redrawing only the changed areas must give the same image as redrawing everything.
TEST_F(DrawingTest, OnlyWhatChangesIsDrawnAndNobodyCanTell) {
    struct Plain : Backdrop {
        RenderTarget picture{54, 96};
        std::vector<Rect> areas;
        std::span<const Rect> changed() const override { return areas; }
        void show(std::span<const Rect> areas, const RenderTarget& screen) override {
            for (const Rect& area : areas) picture.copy(area, screen);
        }
    } behind, other;
    Plain* seen = &behind;
    const auto paintBehind = [&behind](const Rect& area, Color color) {
        behind.picture.bind();
        glEnable(GL_SCISSOR_TEST);
        glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
        glClearColor(color.r, color.g, color.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
        return area;
    };
    paintBehind({0, 0, 54, 96}, {0.2f, 0.5f, 0.3f});
    behind.picture.copy({0, 0, 54, 96}, other.picture);
    paintBehind({0, 0, 54, 96}, {0.4f, 0.5f, 0.3f});
    RenderTarget kept(54, 96);
    const auto isDrawn = [&] {
        game.frame(0.01);
        const bool isDrawn = Screen::current().compose(*seen, kept);
        behind.areas.clear();
        return isDrawn;
    };

    Image& bar = add(*root, "Bar", {0, 80, 54, 16}, {1, 0.3f, 0, 0.5f});
    auto& label = add(bar.object(), "Label", {4, 2, 40, 12}, {0, 0, 0, 0}).object().addChild("Text").add<Label>();
    label.setText("9 <sprite name=gold>");
    SceneObject& list = add(*root, "List", {5, 10, 30, 40}, {1, 1, 1, 0.3f}).object();
    list.add<Mask>();
    Image& row = add(list, "Row", {2, 30, 26, 20}, {0, 0, 1, 0.7f});
    auto& fading = add(*root, "Fading", {30, 40, 20, 20}, {0.5f, 0, 0.5f}).object().add<CanvasGroup>();
    const auto write = [&](const char* text, float x) {
        Label& label = add(fading.object(), text, {x, 0, 20, 20}, {1, 1, 1, 0}).object().addChild("Text").add<Label>();
        label.rectangle().setSize({400, 400});
        label.setStyle({.size = 160, .isOutlined = true, .wraps = false});
        label.setText(text);
    };
    write("I    I", 0);
    write("o", 5);  // in the gap of the first text
    Image& foot = add(addCanvas("Foot"), "Bar", {0, 0, 60, 11}, {0.2f, 0, 0.4f});
    SceneObject& front = addCanvas("Front");
    Image& card = add(front, "Card", {20, 6, 20, 64}, {1, 1, 0, 0.4f});

    const struct {
        const char* what;
        std::function<void()> change;
    } steps[] = {
        {"the beginning", [] {}},
        {"another colour", [&] { card.setColor({0, 1, 1, 0.4f}); }},
        {"a longer text", [&] { label.setText("10 <sprite name=gold>"); }},
        {"a text that becomes clear", [&] { fading.setAlpha(0.5f); }},
        {"what lies over clear texts", [&] { card.setColor({1, 0, 1, 0.4f}); }},
        {"a list that scrolls", [&] { row.object().setPosition({7, 20, 0}); }},
        {"the level below it all", [&] { behind.areas = {paintBehind({10, 15, 15, 30}, {1, 1, 1})}; }},
        {"a speck between clear letters", [&] { behind.areas = {paintBehind({36, 54, 2, 2}, {1, 1, 1})}; }},
        {"two places",
         [&] { behind.areas = {paintBehind({2, 70, 9, 20}, {0, 0, 0}), paintBehind({40, 2, 9, 50}, {})}; }},
        {"all below a foot, and a card before it",
         [&] {
             behind.areas = {paintBehind({0, 0, 54, 96}, {0.5f, 0.2f, 0.3f})};
             card.setColor({0, 0, 1, 0.4f});
         }},
        {"all below it", [&] { behind.areas = {paintBehind({0, 0, 54, 96}, {0.1f, 0.2f, 0.3f})}; }},
        {"a foot that becomes clear", [&] { foot.setColor({0.3f, 0, 0.4f, 0.5f}); }},
        {"all below the clear one", [&] { behind.areas = {paintBehind({0, 0, 54, 96}, {0.5f, 0.2f, 0.6f})}; }},
        {"a foot that is solid again", [&] { foot.setColor({0.3f, 0, 0.4f}); }},
        {"what moves to the front", [&] { row.object().parent()->setSiblingIndex(2); }},
        {"a canvas that goes", [&] { front.setActive(false); }},
        {"a canvas that comes back", [&] { front.setActive(true); }},
        {"another order", [&] { front.get<Canvas>()->setOrder(-1); }},
        {"what has changed behind a curtain",
         [&] {
             front.get<Canvas>()->setCoversAll(true);
             isDrawn();
             behind.areas = {paintBehind({25, 5, 9, 9}, {0, 1, 1})};
             isDrawn();
             front.get<Canvas>()->setCoversAll(false);
         }},
        {"where something else was drawn",
         [&] {
             kept.bind();
             glClear(GL_COLOR_BUFFER_BIT);
             Screen::current().drawAnew({0, 0, 54, 96});
         }},
        {"something else behind it all", [&] { seen = &other; }},
        {"what was behind before", [&] { seen = &behind; }},
        {"a screen that has had another size for a moment",
         [&] {
             Screen::current().resize({60, 100});
             Screen::current().resize({54, 96});
             kept = RenderTarget(54, 96);
         }},
        {"a larger screen",
         [&] {
             device.resize(60, 100);
             Screen::current().resize({60, 100});
             behind.picture = RenderTarget(60, 100);
             kept = RenderTarget(60, 100);
             paintBehind({0, 0, 60, 100}, {0.6f, 0.5f, 0.3f});
         }},
    };
    for (const auto& [what, change] : steps) {
        change();
        EXPECT_TRUE(isDrawn()) << what;
        seen->picture.copy({0, 0, Screen::current().size().x, Screen::current().size().y}, device.screen());
        Screen::current().draw(device.screen());
        EXPECT_EQ(kept.read().pixels, device.read().pixels) << what;
    }
    EXPECT_FALSE(isDrawn());

    kept.bind();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    label.setText("11 <sprite name=gold>");
    EXPECT_TRUE(isDrawn());
    EXPECT_EQ(kept.read().at(30, 60)[3], 0) << "nothing has changed here";
    behind.areas = {{0, 0, 60, 100}};
    EXPECT_TRUE(isDrawn());
    EXPECT_EQ(kept.read().at(2, 95)[3], 0) << "nobody sees what has changed behind the foot";
    EXPECT_EQ(kept.read().at(2, 80)[3], 255);
}

static int countLines(Label& label) {
    int count = 0;
    float last = 1e9f;
    for (const TextCharacter& character : label.layout().characters) {
        if (!character.isVisible || character.place.y > last - 10) continue;
        last = character.place.y;
        ++count;
    }
    return count;
}

struct LabelTest : CanvasTest {
    Label& add(const char* name, Vec2 size) { return element(*root, name, {0, 0}, size).object().add<Label>(); }
};

TEST_F(LabelTest, ShowsKeysInThePlayersLanguage) {
    struct Translator : LivingObject {
        ~Translator() override { end(); }
        void find(std::string_view key, std::string& text) { text = format("{} {}", language, key); }
        using LivingObject::callback;
        std::string language = "English";
    } translator;
    Label &keyed = add("Keyed", {400, 60}), &plain = add("Plain", {400, 60});
    keyed.setKey("HELLO");
    plain.setText("HELLO");
    EXPECT_EQ(keyed.text(), "HELLO") << "the key itself, until somebody knows better";
    Texts::current().find = translator.callback(&Translator::find);
    translator.language = "Deutsch";
    Texts::current().setLanguage("German");
    EXPECT_EQ(keyed.text(), "Deutsch HELLO");
    EXPECT_EQ(plain.text(), "HELLO");
    keyed.setText("5");
    Texts::current().setLanguage("English");
    EXPECT_EQ(keyed.text(), "5");
}

TEST_F(LabelTest, ShrinksToThreeQuartersBeforeItWraps) {
    Label& label = add("Label", {400, 200});
    label.setText("short");
    EXPECT_EQ(label.layout().size(), 38);
    const float width = label.preferredSize().x;
    label.rectangle().setSize({width * 0.8f, 200});
    EXPECT_NEAR(label.layout().size(), 38 * 0.8f, 0.3f);
    EXPECT_EQ(countLines(label), 1);
    label.setText("quite short");
    EXPECT_EQ(countLines(label), 2);
}

TEST_F(LabelTest, TitlesWidenThenShrinkThenTakeTwoLines) {
    const struct {
        const char* text;
        float least, most, size;
        int lines;
    } cases[] = {
        {"Cards", 700, 700, 74, 1},
        {"Willkommen zurück!", 701, 780, 74, 1},
        {"Willkommen in der Mine!", 780, 780, 60, 1},
        {"Willkommen zurück in der Mine, Kumpel!", 780, 780, 46, 2},
    };
    SceneObject& title = spawn("widgets/Title", scope, root);
    Label& label = *title.getBelow<Label>();
    for (const auto& [text, least, most, size, lines] : cases) {
        SCOPED_TRACE(text);
        label.setText(text);
        EXPECT_GE(title.rectangle()->size().x, least);
        EXPECT_LE(title.rectangle()->size().x, most);
        EXPECT_NEAR(label.layout().size(), size, 10);
        EXPECT_EQ(countLines(label), lines);
    }
}
