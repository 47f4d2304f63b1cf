#include "core/maker/DataProfile.h"

#include "core/maker/ProfileFile.h"
#include "engine/storage/codecs.h"
#include "profile_game.h"

CONTENT(HighScores, BASE(DataProfile), Best)

static constexpr const char* Mark = "\xEF\xBB\xBF";

class Profiles : public testing::Test {
protected:
    Game game;
    TemporaryFolder folder;
    const std::string path = folder.path() + "/SaveData/default.data";
    LogRecorder log;

    static void fill(DataProfile& profile) {
        profile.WriteKey("Coins", -5);
        profile.WriteKey("Share", 0.1f);
        profile.WriteKey("Name", "Zoë 🍬 \"\n");
        profile.WriteKey("Open", true);
    }
    static void expectFilled(DataProfile& profile) {
        EXPECT_EQ(profile.ReadKeyedInt("Coins"), -5);
        EXPECT_EQ(profile.ReadKeyedFloat("Share"), 0.1f);
        EXPECT_EQ(profile.ReadKeyedString("Name"), "Zoë 🍬 \"\n");
        EXPECT_TRUE(profile.ReadKeyedBool("Open"));
    }
};

TEST_F(Profiles, KeepOneValueOfOneTypeForAKey) {
    DataProfile profile;
    fill(profile);
    expectFilled(profile);
    profile.WriteKey("Name", 3);
    EXPECT_EQ(profile.ReadKeyedString("Name", "nobody"), "nobody");
    EXPECT_EQ(profile.ReadKeyedFloat("Name", 0.5f), 0.5f);
    EXPECT_EQ(profile.ReadKeyedInt("Name"), 3);
    EXPECT_TRUE(profile.DeleteKey("Name"));
    EXPECT_FALSE(profile.DeleteKey("Name"));
    EXPECT_EQ(profile.ReadKeyedInt("Name", 4), 4);
    profile.ClearKeys();
    EXPECT_FALSE(profile.ContainsKey("Coins"));
    EXPECT_FALSE(profile.SaveProfile()) << "no manager holds it";
}

TEST_F(Profiles, AreWrittenAsJson) {
    HighScores profile;
    ASSERT_TRUE(SaveProfile(path, profile));
    EXPECT_EQ(*readFile(path), format(R"({}{{"keyedData":[],"Best":[7]}})", Mark));

    profile.WriteKey("Coins", -5);
    profile.WriteKey("Share", 1.5f);
    profile.WriteKey("Name", "a");
    profile.WriteKey("Open", false);
    profile.Best = {};
    ASSERT_TRUE(SaveProfile(path, profile));
    EXPECT_EQ(*readFile(path),
              Mark + std::string(R"({"keyedData":[{"key":"Coins","type":0,"data":"-5"},)"
                                 R"({"key":"Share","type":1,"data":"1.5"},{"key":"Name","type":2,"data":"a"},)"
                                 R"({"key":"Open","type":3,"data":"False"}],"Best":[]})"));
}

TEST_F(Profiles, SkipBadEntries) {
    struct Case {
        const char *entries, *message;
    };
    for (const auto& [entries, message] :
         {Case{R"({"type": 0, "data": "1"})", " (DataProfile) contains keyed data with a null key value. Skipping"},
          {R"({"key": "Coins", "type": 2, "data": "x"})",
           " (DataProfile) contains a duplicate key value 'Coins'. The following value 'x' will be dropped in favour "
           "of 5"},
          {R"({"key": "a", "type": 0, "data": "12.5"})",
           " (DataProfile) failed to parse the data '12.5' stored under the key 'a' to an integer. Skipping"},
          {R"({"key": "a", "type": 1, "data": "1,5"})",
           " (DataProfile) failed to parse the data '1,5' stored under the key 'a' to a float. Skipping"},
          {R"({"key": "a", "type": 3, "data": "yes"})",
           " (DataProfile) failed to parse the data 'yes' stored under the key 'a' to a bool. Skipping"},
          {R"({"key": "a", "type": 9, "data": "1"})",
           " (DataProfile) contains the keyed data 'a' with an unknown data type 9. Skipping"}}) {
        ASSERT_TRUE(makeFolder(folder.path() + "/SaveData"));
        ASSERT_TRUE(writeFile(path, format(R"({{"keyedData": [{{"key": "Coins", "type": 0, "data": " +5 "}}, {},
            {{"key": "Far", "type": 1, "data": "1E3"}}, {{"key": "Title", "type": 2}},
            {{"key": "Open", "type": 3, "data": " tRUE"}}]}})",
                                           entries)));
        log.text().clear();
        DataProfile profile;
        ASSERT_TRUE(LoadProfile(path, profile));
        EXPECT_EQ(log.text(), std::string(message) + "\n");
        EXPECT_EQ(profile.ReadKeyedInt("Coins"), 5);
        EXPECT_EQ(profile.ReadKeyedFloat("Far"), 1000);
        EXPECT_EQ(profile.ReadKeyedString("Title", "none"), "");
        EXPECT_TRUE(profile.ReadKeyedBool("Open"));
        EXPECT_FALSE(profile.ContainsKey("a"));
    }
}

TEST_F(Profiles, UnreadableFilesSayWhy) {
    ASSERT_TRUE(makeFolder(folder.path() + "/SaveData"));
    for (const auto& [text, message] : std::initializer_list<std::pair<std::string, const char*>>{
             {Mark + std::string(" \r\n"), "Unable to deserialise data for profile of type 'HighScores'"},
             {R"({"keyedData": [)", "the text ends"},
             {"[]", "a field of the wrong kind"},
             {R"({"Best": "none"})", "a field of the wrong kind"}}) {
        ASSERT_TRUE(writeFile(path, text));
        HighScores profile;
        const Result<> loaded = LoadProfile(path, profile);
        EXPECT_FALSE(loaded);
        EXPECT_NE(loaded.error.find(message), std::string::npos) << loaded.error;
    }
}

// Returns a content file that lists the processing steps for saving a profile, such as encryption.
static std::string block(const std::string& processors) {
    return format(R"({{"type": "DataProcessingBlock", "processors": [{}]}})", processors);
}
static std::string cipher(const char* primary, const char* secondary, const char* padding = "PKCS7") {
    return format(R"({{"type": "EncryptionProcessor", "primaryKey": "{}", "secondaryKey": "{}", "paddingMode": "{}"}})",
                  primary, secondary, padding);
}
static const std::string squeeze = R"({"type": "CompressionProcessor"})";

TEST_F(Profiles, CanBeCompressedAndEncrypted) {
    const std::string usual = cipher("a", "b");
    ContentFolder content{{"None.json", block("null")},
                          {"Squeezed.json", block(squeeze)},
                          {"Squeezed cipher.json", block(squeeze + "," + usual)},
                          {"Cipher.json", block(usual + "," + squeeze)},
                          {"Zeros.json", block(cipher("a", "b", "Zeros"))},
                          {"Zeros around.json", block(cipher("a", "b", "Zeros") + "," + squeeze)},
                          {"ANSI.json", block(cipher("a", "b", "ANSIX923"))},
                          {"ISO.json", block(cipher("a", "b", "ISO10126"))},
                          {"Other key.json", block(cipher("c", "b") + "," + squeeze)},
                          {"Other vector.json", block(cipher("a", "c") + "," + squeeze)}};
    for (const char* name : {"None", "Squeezed", "Squeezed cipher", "Cipher", "Zeros", "Zeros around", "ANSI", "ISO"}) {
        const Asset<DataProcessingBlock> processing(name);
        DataProfile profile, read;
        fill(profile);
        ASSERT_TRUE(SaveProfile(path, profile, processing.get())) << name;
        const Result<> loaded = LoadProfile(path, read, processing.get());
        ASSERT_TRUE(loaded) << name << ": " << loaded.error;
        expectFilled(read);
        EXPECT_EQ(readFile(path)->starts_with("\x1f\x8b"), std::string_view(name).starts_with("Squeezed")) << name;
    }
    DataProfile profile;
    ASSERT_TRUE(SaveProfile(path, profile, Asset<DataProcessingBlock>("Cipher").get()));
    for (const char* name : {"None", "Squeezed cipher", "Other key", "Other vector"}) {
        EXPECT_FALSE(LoadProfile(path, profile, Asset<DataProcessingBlock>(name).get())) << name;
    }
    EXPECT_EQ(log.text(), "");
}

// The expected bytes were created with the openssl program, from the digests of the two keys.
TEST_F(Profiles, TheCipherStaysTheSame) {
    ContentFolder content{{"Cipher.json", block(cipher("MellowPlum", "TinLadle"))}};
    DataProfile profile;
    ASSERT_TRUE(SaveProfile(path, profile, Asset<DataProcessingBlock>("Cipher").get()));
    EXPECT_EQ(toHex(*readFile(path)), "4dc062208e7f8a8cb333117e87159519636b624ad504503f237f38fae81217b3");
}

TEST(ProfileFile, LiesBelowTheDataFolder) {
    struct Case {
        const char *name, *subDirectory, *path;
    };
    for (const auto& [name, subDirectory, path] : {Case{"default", "SaveData/", "/data/SaveData/default.data"},
                                                   {"a", "Save\\Data", "/data/Save/Data/a.data"},
                                                   {"a", "", "/data/a.data"},
                                                   {"../a", "SaveData", ""},
                                                   {"..\\a", "SaveData", ""}}) {
        EXPECT_EQ(GetStoragePath("/data", name, "data", subDirectory).value, path) << name;
    }
}
