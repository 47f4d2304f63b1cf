// Fuzz tests: whatever reads files or other external data must survive damaged input. Build with sanitizers to detect
// errors that do not crash. To test another reader, add a row to `readers`.
#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <utility>

#include "damaged/damage.h"
#include "engine/base/scope.h"
#include "engine/canvas/screen.h"
#include "engine/data/fields.h"
#include "engine/draw/device.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprites.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "engine/sound/library.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/world/models/clip.h"
#include "engine/world/models/library.h"
#include "engine/world/models/model.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

static const std::string text =
    R"({"Id": 12, "Name": "Zo\u00eb 🍬", "Share": -0.5e-3, "Places": [[1, 2.5], [3, 4]], "Next": {"Id": 13, "Next": null}})";

static const std::string street =
    R"({"vars": {"color": "#ff8800", "up": [0, 2, 0]}, "at": [0, 1.5, 0], "rotation": [0, 90, 0], "scale": 1.2,
    "components": {"Lamp": {"_next": "Second/Post", "_color": "$color", "_onOut": ["UI_Light", 2]}},
    "children": [{"name": "Second", "active": false, "children": [{"name": "Post", "use": "Post", "at": "$up"}]}]})";

static bool readJson(const std::string& file) {
    Json json, again;
    std::string error;
    if (!Json::parse(file, json, error)) return false;
    EXPECT_TRUE(Json::parse(json.write(), again, error)) << error;
    EXPECT_EQ(json, again);
    return true;
}

struct Stop {
    int Id = 0;
    std::string Name;
    float Share = 0;
    std::vector<Vec2> Places;
    std::unique_ptr<Stop> Next;
    FIELDS(Id, Name, Share, Places, Next)
};

static bool readRecord(const std::string& file) {
    Stop stop;
    return fromJson(stop, file, {"Stop.json"});
}

class Lamp : public Component {
public:
    Ref<Lamp> _next;
    std::optional<Color> _color;
    Action _onOut;
    void UI_Light(int) {}
};
CONTENT(Lamp, _next, _color, _onOut, ACTION(UI_Light))

static bool readPrefab(const std::string& file) {
    const LogRecorder log;
    Game game;
    const ContentFolder content({{"Street.json", file}, {"Post.json", R"({"components": {"Lamp": {}}})"}});
    Scope scope("Street");
    spawn("Street", scope);
    game.frame(0.1);
    return log.text().empty();
}

static const std::string leaf =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60" viewBox="0 0 60 60">
    <defs><linearGradient id="g1" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="#8ADB3A"/>
    <stop offset="1" stop-color="#66C02C" stop-opacity="0.5"/></linearGradient></defs><g transform="rotate(-12 30 30)">
    <path d="M4 30H50V52a12 12 0 0 0 0 24C9 8 7 6 4 30Z" fill="url(#g1)" stroke="#47203F" stroke-width="4"
    stroke-linejoin="round" stroke-dasharray="3 11"/><circle cx="30" cy="30" r="5.5" opacity="0.9"/></g></svg>)svg";

static const std::string panel =
    R"({"components": {"Canvas": {"order": 2, "matchHeight": 0.5}}, "children": [
    {"name": "Field", "components": {"Rectangle": {"anchor": [0, 0.5, 1, 1], "margin": [9, 8, 7, 6]}, "CanvasGroup": {"alpha": 0.9},
      "Image": {"sprite": "leaf", "fill": "Radial", "amount": 0.7, "color": "#ff8800"}, "Mask": {"sprite": "leaf"},
      "TextField": {"label": "Text", "limit": 12, "text": "Zoë 🍬"}}, "children": [{"name": "Text", "components": {"Label": {"size": 30}}}]},
    {"name": "List", "components": {"Rectangle": {"anchor": "Top", "size": [900, 400], "position": [0, -20], "pivot": [0.5, 1]},
      "ScrollView": {"content": "Rows", "horizontal": true, "elasticity": 0.1}}, "children": [
        {"name": "Rows", "components": {"Rectangle": {"size": [900, 2000]}, "LayoutGroup": {"direction": "Vertical", "spacing": -8, "padding": 3}},
         "children": [{"name": "Title", "components": {"Rectangle": {"size": [300, 60]}, "TitleLabel": {"wrapper": "..", "text": "A <b>long</b> title",
           "widest": 950, "smallest": 20, "lineSize": 18, "lineDistance": 17, "smallestWord": 12, "characterSpacing": 5}}}, {"name": "Empty"}]}]},
    {"name": "Slider", "components": {"Rectangle": {"anchor": "Bottom", "size": [500, 90]}, "Slider": {"value": 3, "min": 1, "max": 9, "knob": "Knob"}},
      "children": [{"name": "Knob", "components": {"Button": {"depth": 8, "press": {"seconds": 0.06, "ease": "OutBack", "rounds": 2}}, "RawImage": {"sprite": "leaf"}}}]},
    {"name": "Toggle", "components": {"Rectangle": {"size": [99, 99]}, "Toggle": {"isOn": true, "mark": "../List"}, "SafeArea": {}}}]})";

// Each test opens its own graphics device, because other tests leave none that can be used. Devices are never closed:
// memory that a graphics driver keeps after unloading would be reported as a leak.
static std::vector<Device*>& devices = *new std::vector<Device*>;
static bool hasDevice = false;

static bool readPanel(const std::string& file) {
    Json json;
    std::string error;
    if (!Json::parse(file, json, error)) return false;  // the reader "Prefab" already tests broken JSON
    if (!std::exchange(hasDevice, true)) devices.push_back(new Device(Device::Kind::Offscreen, 54, 96));
    const Device& device = *devices.back();
    const LogRecorder log;
    Game game;
    const ContentFolder content({{"Panel.json", file},
                                 {"leaf.svg", leaf},
                                 {"sprites/slices.json", R"({"leaf": [9, 9, 9, 9]})"},
                                 {"fonts.json", R"({"languages": {"default": {"body": "Dosis"}},
                                     "fonts": {"Dosis": {"file": "/usr/share/fonts/opentype/dosis/Dosis-Bold.otf"}}})"}});
    Scope scope("Panel");
    Screen::current().resize({54, 96});
    spawn("Panel", scope);
    for (float y : {90, 60, 50, 5}) {
        Pointer::current().press({27, y});
        Pointer::current().type("x");
        game.frame(0.1);
        Pointer::current().move({20, y - 9});
        game.frame(0.1);
        Pointer::current().release();
        game.frame(0.1);
        Screen::current().draw(device.screen());
    }
    return log.text().empty();
}

static bool readPreferences(const std::string& file) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/preferences.json";
    EXPECT_TRUE(writeFile(path, file));
    Preferences preferences(path);
    preferences.setInt("New", preferences.getInt("Id"));
    EXPECT_TRUE(preferences.save());
    EXPECT_TRUE(Preferences(path).has("New"));
    return preferences.has("Id");
}

static bool readAes(const std::string& file) { return bool(decryptAes(file, sha256("key"), md5("vector"))); }

static bool drawSprite(const std::string& name, const std::string& file) {
    const LogRecorder log;
    Game game;
    const ContentFolder content({{name, file}, {"sprites/slices.json", "{}"}});
    SpriteLibrary sprites;
    EXPECT_FALSE(sprites.draw(sprites.find("leaf"), 64, 64).isEmpty());
    return log.text().empty();
}

static std::string makePng() {
    const TemporaryFolder folder;
    EXPECT_TRUE(Picture(20, 20).writePng(folder.path() + "/leaf.png"));
    return *readFile(folder.path() + "/leaf.png");
}

static const std::string models = R"({
    "tree": {"ao": 0.8, "foot": [0.3, 0.2], "vars": {"leaf": "#6fd3ae", "h": 0.4}, "nodes": [
        {"shape": "box", "size": [0.5, "$h", 0.5], "bevel": 0.1, "taper": 0.8, "lump": [0.1, 3], "color": "*0.9 $leaf"},
        {"shape": "tube", "path": [[0, 0, 0], [0, 1, 0], [1, 1, 0]], "radii": [0.1, 0.05], "smooth": 2, "bands": 5},
        {"name": "crown", "mirror": "other", "at": [1, 1, 0], "ring": {"count": 3, "radius": 1}, "children": [
            {"shape": "extrude", "star": [5, 1, 0.5], "depth": 0.3, "round": 0.1, "bevel": 0.05},
            {"shape": "lathe", "profile": [[0, 0], [1, 0], [0, 1]], "ribs": 5, "stripes": {"count": 3, "twist": 0.5}},
            {"use": "fruit", "vars": {"leaf": "#ff0000"}, "scale": 0.5}]}]},
    "fruit": {"nodes": [{"shape": "torus", "arc": 200}, {"shape": "cone", "bevel": 0.1}, {"shape": "sphere"}]},
    "sway": {"length": 2, "tracks": {"crown": {"rotX": [[0, 1], [1, 5, "in"]], "atY": {"wave": [1, 2, 0.5]}}}}})";

static bool readModels(const std::string& file) {
    const LogRecorder log;
    const ContentFolder content({{"models/all.json", file}});
    ModelLibrary library;
    std::vector<JointPoseOffset> pose;
    const Model& tree = library.model("tree");
    if (const Clip* clip = library.clip("sway")) poseClip(tree, *clip, 0.7, pose);
    return log.text().empty() && !pose.empty();
}

static const std::string sounds =
    R"({"buses": ["bus:/SFX"], "parameters": {"Mood": 1, "Season": ["Summer", "Winter"]},
    "instruments": {"bell": {"oscillators": [{"ratio": 2, "fmDepth": 1}, {"shape": "saw"}], "attack": 0.01, "decay": 0.2, "unison": 2,
    "bend": [[0, 5], [0.1, 0]], "lowpass": 900, "resonance": 0.5, "vibratoDepth": 1, "reverb": 0.5, "echo": 0.5}},
    "events": {"event:/Tap": {"bus": "bus:/SFX", "volume": 0.5, "varyPitch": 2, "most": 2, "far": 10,
    "follow": {"Mood": {"volume": [[0, 1], [1, 0.5]]}}, "sounds": [{"when": {"Season": "Summer"}, "tempo": 90, "swing": 0.5,
    "parts": {"high": {"instrument": "bell", "pan": 0.5, "strum": 0.01}}, "patterns": {"a": {"high": "c5 [e g+b!] | -", "bell": "x"}},
    "order": "a a+a", "loop": true}]}}})";

static bool playSounds(const std::string& file) {
    const LogRecorder log;
    Json json;
    std::string error;
    if (!Json::parse(file, json, error)) return false;
    SoundLibrary library(nullptr);
    library.add("sounds", json);
    for (LoadedSoundEvent* event : library.loadedEvents()) {
        for (size_t i = 0; i < event->settings->sounds.size(); ++i) library.makeSynth(*event, int(i)).render();
    }
    return log.text().empty();
}

struct Reader {
    const char* name;
    std::string good;                       // a small valid file that uses most features of the format
    bool (*read)(const std::string& file);  // whether the file was accepted
};

static const Reader readers[] = {
    {"Json", text, readJson},
    {"Record", text, readRecord},
    {"Prefab", street, readPrefab},
    {"Panel", panel, readPanel},
    {"Models", models, readModels},
    {"Preferences", text, readPreferences},
    {"Base64", toBase64(text), [](const std::string& file) { return bool(fromBase64(file)); }},
    {"Gzip", gzip(text), [](const std::string& file) { return bool(gunzip(file, 1 << 20)); }},
    {"Svg", leaf, [](const std::string& file) { return drawSprite("leaf.svg", file); }},
    {"Png", makePng(), [](const std::string& file) { return drawSprite("leaf.png", file); }},
    {"Sounds", sounds, playSounds},
    {"Aes", *encryptAes(text, sha256("key"), md5("vector")), readAes},
};

class Damaged : public testing::TestWithParam<Reader> {
protected:
    Damaged() {
        // flushing thousands of files is slow, and only matters in a power cut
        diskCalls.flush = [](int) { return 0; };
        hasDevice = false;
    }
    ~Damaged() override { diskCalls = _before; }

private:
    const DiskCalls _before = diskCalls;
};

TEST_P(Damaged, FilesAreSurvived) {
    const Reader& reader = GetParam();
    ASSERT_TRUE(reader.read(reader.good));
    Damage damage;
    for (int i = 0; i < 500; ++i) reader.read(damage.of(reader.good));
}

INSTANTIATE_TEST_SUITE_P(All, Damaged, testing::ValuesIn(readers), [](const auto& test) { return test.param.name; });

// Known leaks in libraries. SDL's SVG loader leaks when it rejects a file; SDL 2 may be a wrapper around SDL 3. Newer
// versions of Mesa leak at exit if a device is still open.
extern "C" const char* __lsan_default_suppressions() { return "leak:libSDL2\nleak:libSDL3\nleak:libEGL_mesa"; }
