#include "engine/storage/data_folder.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <thread>

#include "engine/storage/disk.h"
#include "engine/storage/files.h"

TEST(DataFolder, BelongsToOneInstanceAtATime) {
    const TemporaryFolder parent;
    const std::string path = parent.path() + "/share/tollmark";
    DataFolder second;
    {
        DataFolder first;
        ASSERT_TRUE(first.open(path));
        EXPECT_EQ(first.path(), path);
        EXPECT_EQ(second.open(path).error, "The game is already running with the data in " + path);
    }
    EXPECT_TRUE(second.open(path));
}

TEST(DataFolder, WaitsForAnInstanceThatIsEnding) {
    const TemporaryFolder folder;
    std::optional<DataFolder> ending(std::in_place);
    ASSERT_TRUE(ending->open(folder.path()));
    std::thread end([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(60));
        ending.reset();
    });
    EXPECT_TRUE(DataFolder().open(folder.path(), 60));
    end.join();
}

TEST(DataFolder, IsItsOwnersAloneUnlessItWasThereBefore) {
    const TemporaryFolder parent;
    const auto permissionsOnceOpen = [](const std::string& path) {
        DataFolder folder;
        EXPECT_TRUE(folder.open(path));
        return std::filesystem::status(path).permissions();
    };
    EXPECT_EQ(permissionsOnceOpen(parent.path() + "/new"), std::filesystem::perms::owner_all);
    ASSERT_TRUE(makeFolder(parent.path() + "/photos"));
    std::filesystem::permissions(parent.path() + "/photos", std::filesystem::perms(0755));
    EXPECT_EQ(permissionsOnceOpen(parent.path() + "/photos"), std::filesystem::perms(0755));
}

// Some network drives do not support file locks.
TEST(DataFolder, OpensWhereThereAreNoLocks) {
    const TemporaryFolder folder;
    const DiskCalls working = diskCalls;
    diskCalls.lock = [](int) {
        errno = ENOLCK;
        return -1;
    };
    EXPECT_TRUE(DataFolder().open(folder.path()));
    diskCalls = working;
}

TEST(DataFolder, SaysWhyItCannotBeMade) {
    const TemporaryFolder parent;
    ASSERT_TRUE(writeFile(parent.path() + "/file", ""));
    DataFolder folder;
    EXPECT_EQ(folder.open(parent.path() + "/file/data").error,
              "Cannot create the folder " + parent.path() + "/file/data: Not a directory");
}

TEST(DataFolder, LiesWhereTheDesktopKeepsData) {
    const char* const names[] = {"XDG_DATA_HOME", "HOME"};
    std::string before[2];
    for (int i = 0; i < 2; ++i) before[i] = std::getenv(names[i]) ? std::getenv(names[i]) : "";
    const struct {
        const char *data, *home, *folder;
    } cases[] = {
        {"/data", "/home/zoe", "/data/tollmark"},
        {"", "/home/zoe", "/home/zoe/.local/share/tollmark"},
        {"data", "/home/zoe", "/home/zoe/.local/share/tollmark"},
    };
    for (const auto& c : cases) {
        setenv("XDG_DATA_HOME", c.data, 1);
        setenv("HOME", c.home, 1);
        EXPECT_EQ(userDataFolder("tollmark"), c.folder);
    }
    for (int i = 0; i < 2; ++i) before[i].empty() ? unsetenv(names[i]) : setenv(names[i], before[i].c_str(), 1);
}
