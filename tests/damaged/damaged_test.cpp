// Every reader of files and other outside data has to survive damaged ones. The build with sanitizers also sees
// what goes wrong in silence. A new reader is one more line in `readers`.
#include <gtest/gtest.h>

#include "damaged/damage.h"
#include "engine/json.h"
#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

static const std::string text =
    R"({"Id": 12, "Name": "Zo\u00eb 🍬", "Share": -0.5e-3, "Places": [[1, 2.5], [3, 4]], "Next": {"Id": 13, "Next": null}})";

static bool readJson(const std::string& file) {
    Json json, again;
    std::string error;
    if (!Json::parse(file, json, error)) return false;
    EXPECT_TRUE(Json::parse(json.write(), again, error)) << error;
    EXPECT_EQ(json, again);
    return true;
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

struct Reader {
    const char* name;
    std::string good;                       // a small file with all that the format has
    bool (*read)(const std::string& file);  // whether the file was accepted
};

static const Reader readers[] = {
    {"Json", text, readJson},
    {"Preferences", text, readPreferences},
    {"Base64", toBase64(text), [](const std::string& file) { return bool(fromBase64(file)); }},
    {"Gzip", gzip(text), [](const std::string& file) { return bool(gunzip(file, 1 << 20)); }},
    {"Aes", *encryptAes(text, sha256("key"), md5("vector")), readAes},
};

class Damaged : public testing::TestWithParam<Reader> {};

TEST_P(Damaged, FilesAreSurvived) {
    const Reader& reader = GetParam();
    ASSERT_TRUE(reader.read(reader.good));
    Damage damage;
    for (int i = 0; i < 500; ++i)
        reader.read(damage.of(reader.good));
}

INSTANTIATE_TEST_SUITE_P(All, Damaged, testing::ValuesIn(readers), [](const auto& test) { return test.param.name; });
