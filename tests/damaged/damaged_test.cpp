// Every reader of files and other outside data has to survive damaged ones. The build with sanitizers also sees
// what goes wrong in silence. A new reader is one more line in `readers`.
#include <gtest/gtest.h>

#include <memory>
#include <optional>

#include "content_folder.h"
#include "damaged/damage.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprites.h"
#include "engine/fields.h"
#include "engine/scope.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"
#include "engine/storage/disk.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/template.h"
#include "log_recorder.h"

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

static bool readTemplate(const std::string& file) {
    const LogRecorder log;
    Game game;
    const ContentFolder content({{"Street.json", file}, {"Post.json", R"({"components": {"Lamp": {}}})"}});
    Scope scope("Street");
    spawn("Street", scope);
    game.frame(0.1);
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

static const std::string leaf =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60" viewBox="0 0 60 60">
    <defs><linearGradient id="g1" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="#8ADB3A"/>
    <stop offset="1" stop-color="#66C02C" stop-opacity="0.5"/></linearGradient></defs><g transform="rotate(-12 30 30)">
    <path d="M4 30H50V52a12 12 0 0 0 0 24C9 8 7 6 4 30Z" fill="url(#g1)" stroke="#47203F" stroke-width="4"
    stroke-linejoin="round" stroke-dasharray="3 11"/><circle cx="30" cy="30" r="5.5" opacity="0.9"/></g></svg>)svg";

static bool drawSprite(const std::string& name, const std::string& file) {
    const LogRecorder log;
    Game game;
    const ContentFolder content({{name, file}, {"sprites/slices.json", "{}"}});
    Sprites sprites;
    EXPECT_FALSE(sprites.draw(sprites.find("leaf"), 64, 64).isEmpty());
    return log.text().empty();
}

static std::string makePng() {
    const TemporaryFolder folder;
    EXPECT_TRUE(Picture(20, 20).writePng(folder.path() + "/leaf.png"));
    return *readFile(folder.path() + "/leaf.png");
}

struct Reader {
    const char* name;
    std::string good;                       // a small file with all that the format has
    bool (*read)(const std::string& file);  // whether the file was accepted
};

static const Reader readers[] = {
    {"Json", text, readJson},
    {"Record", text, readRecord},
    {"Template", street, readTemplate},
    {"Preferences", text, readPreferences},
    {"Base64", toBase64(text), [](const std::string& file) { return bool(fromBase64(file)); }},
    {"Gzip", gzip(text), [](const std::string& file) { return bool(gunzip(file, 1 << 20)); }},
    {"Svg", leaf, [](const std::string& file) { return drawSprite("leaf.svg", file); }},
    {"Png", makePng(), [](const std::string& file) { return drawSprite("leaf.png", file); }},
    {"Aes", *encryptAes(text, sha256("key"), md5("vector")), readAes},
};

class Damaged : public testing::TestWithParam<Reader> {
protected:
    Damaged() {
        diskCalls.flush = [](int) { return 0; };  // thousands of files, and no power cut to fear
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
