#include "engine/storage/preferences.h"

#include <gtest/gtest.h>

#include "engine/storage/failing_disk.h"
#include "engine/storage/files.h"

TEST(Preferences, OutliveTheProgram) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/preferences.json";
    {
        Preferences preferences(path);
        preferences.setInt("haptics", 0);
        preferences.setFloat("musicVol", 0.3f);
        preferences.setText("Name", "Zoë \"Z\"");
        preferences.setInt("old", 1);
        preferences.remove("old");
    }
    Preferences preferences(path);
    EXPECT_EQ(preferences.getInt("haptics", 1), 0);
    EXPECT_EQ(preferences.getFloat("musicVol", 1), 0.3f);
    EXPECT_EQ(preferences.getText("Name"), "Zoë \"Z\"");
    EXPECT_FALSE(preferences.has("old"));
    EXPECT_EQ(preferences.getInt("old", 7), 7);
    EXPECT_EQ(preferences.getInt("Name", 7), 7);
    EXPECT_EQ(preferences.getInt("musicVol", 7), 7);

    preferences.removeAll();
    EXPECT_FALSE(preferences.has("haptics"));
    ASSERT_TRUE(preferences.save());
    EXPECT_FALSE(Preferences(path).has("haptics"));
}

TEST(Preferences, SaveAgainAfterAFailure) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/preferences.json";
    Preferences preferences(path);
    preferences.setInt("dataConsent", 2);
    {
        const FailingDisk disk(FailingDisk::Write);
        EXPECT_FALSE(preferences.save());
    }
    EXPECT_TRUE(preferences.save());
    EXPECT_EQ(Preferences(path).getInt("dataConsent"), 2);
}

TEST(Preferences, AnUnreadableFileIsSetAside) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/preferences.json";
    for (const std::string content : {"{\"haptics\": 0", "[1]"}) {
        ASSERT_TRUE(writeFile(path, content));
        Preferences preferences(path);
        EXPECT_EQ(preferences.getInt("haptics", 1), 1);
        preferences.setInt("haptics", 0);
        EXPECT_TRUE(preferences.save());
        EXPECT_EQ(Preferences(path).getInt("haptics", 1), 0);
    }
    EXPECT_EQ(*readFile(path + ".damaged"), "{\"haptics\": 0");
    EXPECT_EQ(*readFile(path + ".damaged2"), "[1]");
}
