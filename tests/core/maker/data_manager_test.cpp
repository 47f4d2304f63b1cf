#include "core/maker/DataManager.h"

#include "engine/base/error.h"
#include "engine/storage/failing_disk.h"
#include "profile_game.h"

// A profile is saved when the game ends, and loaded at the next start.
TEST(DataManager, KeepsAProfile) {
    const TemporaryFolder data;
    LogRecorder log;
    for (int start = 0; start < 3; ++start) {
        ProfileGame game(data);
        DataManager& manager = game.single();
        EXPECT_EQ(manager.HasProfileData(), start > 0);
        const Ref<HighScores> profile = manager.GetProfile<HighScores>();
        EXPECT_TRUE(profile->IsManaged());
        EXPECT_EQ(profile->ToString(), "default (HighScores)");
        EXPECT_EQ(profile->ReadKeyedInt("Starts"), start);
        EXPECT_EQ(profile->Best.size(), 1 + start);
        profile->WriteKey("Starts", start + 1);
        profile->Best.push_back(start);
    }
    EXPECT_TRUE(fileExists(data.path() + "/SaveData/default.data"));
    EXPECT_EQ(log.text(), "");
}

TEST(DataManager, GivesTheOpenProfileAsWhatItIs) {
    const TemporaryFolder data;
    ProfileGame game(data);
    const Ref<HighScores> profile = game.single().GetProfile<HighScores>();
    EXPECT_EQ(game.single().GetProfile().get(), profile.get());
    EXPECT_TRUE(game.single().CloseProfile());
    EXPECT_FALSE(profile);
    game.single().GetProfile();
    EXPECT_THROW(game.single().GetProfile<HighScores>(), Error);
}

TEST(DataManager, BeginsWithWhatIsAuthored) {
    const TemporaryFolder data;
    const auto authored = [](int coins) {
        Json json;
        std::string mistake;
        Json::parse(
            format(R"({{"type": "HighScores", "keyedData": [{{"key": "Coins", "data": "{}"}}], "Best": []}})", coins),
            json, mistake);
        return json;
    };
    ProfileGame game(data);
    DataManager& manager = game.single();
    manager.Settings.defaultDataProfile = authored(100);
    EXPECT_EQ(manager.GetProfile()->ReadKeyedInt("Coins"), 100);
    EXPECT_EQ(manager.GetProfile<HighScores>()->Best.size(), 0);
    manager.GetProfile()->WriteKey("Coins", 50);
    EXPECT_TRUE(manager.CloseProfile());
    EXPECT_EQ(manager.GetProfile<HighScores>()->ReadKeyedInt("Coins"), 50) << "now there is a file";
    EXPECT_TRUE(manager.CloseProfile());
    manager.Settings.debugOverrideDataProfile = authored(9);
    EXPECT_EQ(manager.GetProfile()->ReadKeyedInt("Coins"), 9);
    EXPECT_TRUE(manager.CloseProfile(false));

    struct Other : DataProfile {};
    LogRecorder log;
    EXPECT_FALSE(manager.GetProfile<Other>());
    EXPECT_TRUE(log.has("DataIOUtility is unable to clone the base profile 'HighScores' for use as type"));
    EXPECT_TRUE(log.has("DataManager was unable to retrieve data for the profile. Something went wrong"));
}

TEST(DataManager, NeverLosesAFile) {
    const TemporaryFolder data;
    const std::string path = data.path() + "/SaveData/default.data";
    ProfileGame game(data);
    DataManager& manager = game.single();
    manager.GetProfile()->WriteKey("Coins", 5);
    EXPECT_TRUE(manager.SaveProfile());
    const std::string saved = *readFile(path);
    manager.GetProfile()->WriteKey("Coins", 6);
    LogRecorder log;
    for (const auto step : {FailingDisk::Write, FailingDisk::Flush, FailingDisk::Rename}) {
        const FailingDisk failing(step);
        EXPECT_FALSE(manager.GetProfile()->SaveProfile());
        EXPECT_FALSE(manager.CloseProfile());
        EXPECT_EQ(*readFile(path), saved);
    }
    EXPECT_TRUE(
        log.has("DataManager is unable to save the profile 'default (DataProfile)' as an error occurred. ERROR: "));
    EXPECT_TRUE(log.has(
        "DataManager was unable to save the profile 'default (DataProfile)' while closing it. Profile was not closed"));
    EXPECT_TRUE(manager.HasLoadedProfile());
    EXPECT_TRUE(manager.CloseProfile(false));

    ASSERT_TRUE(writeFile(path, "damaged"));
    EXPECT_FALSE(manager.GetProfile());
    EXPECT_TRUE(log.has("DataManager is unable to load a profile of type 'DataProfile'. ERROR: "));
    EXPECT_FALSE(manager.SaveProfile());
    EXPECT_EQ(*readFile(path), "damaged");
}

TEST(DataManager, CanLeaveTheFileAlone) {
    const TemporaryFolder data;
    const std::string folder = data.path() + "/SaveData";
    ProfileGame game(data);
    DataManager& manager = game.single();
    EXPECT_FALSE(manager.DeleteProfileData());
    manager.Settings.processProfileSaves = false;
    EXPECT_TRUE(manager.GetProfile()->SaveProfile());
    EXPECT_FALSE(fileExists(folder));
    manager.Settings.processProfileSaves = true;
    EXPECT_TRUE(manager.SaveProfile());
    EXPECT_TRUE(manager.DeleteProfileData());
    EXPECT_EQ(listFolder(folder)->size(), 0);
    EXPECT_TRUE(manager.HasLoadedProfile());
}

TEST(MultiDataManager, KeepsProfilesByTheirNames) {
    const TemporaryFolder data;
    {
        ProfileGame game(data);
        MultiDataManager& manager = game.several();
        for (const char* name : {"default", "ann", "bo"}) manager.GetProfile(name)->WriteKey("Name", name);
        EXPECT_TRUE(manager.SaveAllProfiles());
        EXPECT_TRUE(manager.CloseProfile("ann"));
        EXPECT_FALSE(manager.HasLoadedProfile("ann"));
        EXPECT_TRUE(manager.HasProfileData("ann"));
        const FailingDisk failing(FailingDisk::Flush);
        EXPECT_FALSE(manager.SaveAllProfiles());
        EXPECT_FALSE(manager.CloseAllProfiles());
        EXPECT_TRUE(manager.HasLoadedProfile("bo"));
        EXPECT_TRUE(manager.CloseAllProfiles(false));
    }
    ProfileGame game(data);
    MultiDataManager& manager = game.several();
    for (const char* name : {"default", "ann", "bo"})
        EXPECT_EQ(manager.GetProfile(name)->ReadKeyedString("Name"), name);

    LogRecorder log;
    EXPECT_FALSE(manager.SaveProfile("cy"));
    EXPECT_FALSE(manager.CloseProfile("cy"));
    EXPECT_FALSE(manager.GetProfile("../cy"));
    EXPECT_EQ(log.text(),
              "MultiDataManager is unable to save the profile 'cy' as there is no active profile with this name\n"
              "MultiDataManager is unable to close the profile 'cy' as there is no active profile with this name\n"
              "MultiDataManager is unable to load a profile of type 'DataProfile' for '../cy'. ERROR: "
              "\"SaveData/../cy.data\" "
              "is no file name within " +
                  data.path() + "\n");
}

TEST(MultiDataManager, DeletesAllProfiles) {
    const TemporaryFolder data;
    const std::string folder = data.path() + "/SaveData/";
    ProfileGame game(data);
    EXPECT_FALSE(game.several().DeleteProfileData());
    ASSERT_TRUE(makeFolder(folder + "older"));
    for (const char* name : {"ann.data", "bo.data", "notes.txt", "older/cy.data"})
        ASSERT_TRUE(writeFile(folder + name, ""));
    EXPECT_TRUE(game.several().DeleteProfileData());
    EXPECT_EQ(*listFolder(folder), (std::vector<std::string>{"notes.txt", "older/"}));
    EXPECT_TRUE(fileExists(folder + "older/cy.data"));
    EXPECT_FALSE(game.several().DeleteProfileData());
}

TEST(MultiDataManager, BeginsWithWhatIsAuthoredForAClass) {
    const TemporaryFolder data;
    ProfileGame game(data);
    ASSERT_TRUE(fromJson(game.several().Settings,
                         R"({"defaultDataProfiles": [
                             {"type": "HighScores", "profile": {"type": "HighScores", "Best": [1]}},
                             {"type": "HighScores", "profile": {"type": "HighScores", "Best": [2, 3]}}]})",
                         {"settings"}));
    EXPECT_EQ(game.several().GetProfile<HighScores>("ann")->Best, (std::vector<int>{2, 3}));
    EXPECT_FALSE(dynamic_cast<HighScores*>(game.several().GetProfile("bo").get())) << "asked for as another class";
}

TEST(ProfileContent, IsWhatTheManagersExpect) {
    Game game;
    const TemporaryFolder data;
    ProgramOptions options{.data = data.path()};
    Scope scope("Root");
    scope.existing(options);
    scope.service<DataManager>();
    scope.service<MultiDataManager>();
    LogRecorder log;
    EXPECT_TRUE(scope.get<MultiDataManager>().Settings.processingBlock);
    EXPECT_EQ(scope.get<DataManager>().Settings.processingBlock->processors.size(), 2);
    EXPECT_TRUE(scope.get<DataManager>().GetProfile()->SaveProfile());
    EXPECT_EQ(log.text(), "");
}
