#include "engine/storage/files.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/storage/failing_disk.h"

TEST(Files, AreWrittenWholeAndReadBack) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/sub/folder/save.dat";
    EXPECT_FALSE(writeFile(path, "no folder yet"));
    EXPECT_TRUE(makeFolder(folder.path() + "/sub/folder"));
    EXPECT_TRUE(makeFolder(folder.path() + "/sub/folder"));
    for (const std::string& content : {std::string("first\0\xFF", 7), std::string(), std::string(3'000'000, 'x')}) {
        ASSERT_TRUE(writeFile(path, content));
        EXPECT_TRUE(*readFile(path) == content);
    }
    EXPECT_EQ(*listFolder(folder.path() + "/sub"), std::vector<std::string>{"folder/"});
    EXPECT_EQ(*listFolder(folder.path() + "/sub/folder"), std::vector<std::string>{"save.dat"});
}

TEST(Files, AreWrittenToWhereALinkLeads) {
    const TemporaryFolder folder;
    const std::string link = folder.path() + "/save.dat", synchronised = folder.path() + "/cloud/save.dat";
    ASSERT_TRUE(makeFolder(folder.path() + "/cloud"));
    std::filesystem::create_symlink("cloud/save.dat", link);
    for (const char* content : {"new", "changed"}) {
        ASSERT_TRUE(writeFile(link, content));
        EXPECT_EQ(*readFile(synchronised), content);
        EXPECT_TRUE(std::filesystem::is_symlink(link));
    }
}

TEST(Files, KeepTheirContentWhenTheDiskFails) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/save.dat";
    const struct {
        FailingDisk::Step step;
        const char* error;
        const char* left;
    } cases[] = {
        {FailingDisk::Write, "Cannot write {}.new: No space left on device", "old"},
        {FailingDisk::Flush, "Cannot write {}.new: Input/output error", "old"},
        {FailingDisk::Rename, "Cannot replace {}: Input/output error", "old"},
        {FailingDisk::FlushFolder, "Cannot flush the folder of {}: Input/output error", "new content"},
    };
    for (const auto& c : cases) {
        ASSERT_TRUE(writeFile(path, "old"));
        {
            const FailingDisk disk(c.step);
            EXPECT_EQ(writeFile(path, "new content").error, format(c.error, path));
        }
        EXPECT_EQ(*readFile(path), c.left) << c.error;
        EXPECT_EQ(listFolder(folder.path())->size(), 1u) << "something was left behind: " << c.error;
    }
}

TEST(Files, SayWhatCannotBeRead) {
    const TemporaryFolder folder;
    const std::string missing = folder.path() + "/missing";
    EXPECT_EQ(readFile(missing).error, "Cannot open " + missing + ": No such file or directory");
    EXPECT_EQ(readFile(folder.path()).error, "Cannot read " + folder.path() + ": Is a directory");
    EXPECT_EQ(listFolder(missing).error, "Cannot read the folder " + missing + ": No such file or directory");
    EXPECT_TRUE(removeFile(missing));
    EXPECT_FALSE(removeFile(folder.path()));
}

TEST(Files, SetAsideLosesNoEarlierOne) {
    const TemporaryFolder folder;
    const std::string path = folder.path() + "/save.dat";
    for (const std::string content : {"first", "second"}) {
        ASSERT_TRUE(writeFile(path, content));
        EXPECT_EQ(*readFile(*setAside(path)), content);
        EXPECT_FALSE(fileExists(path));
    }
    EXPECT_EQ(listFolder(folder.path())->size(), 2u);
    EXPECT_FALSE(setAside(path));
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
    const struct {
        std::string_view name;
        const char* path;
    } cases[] = {
        {"gem.png", "/data/gem.png"}, {"a/..b/c..", "/data/a/..b/c.."}, {"", ""},     {"/etc/passwd", ""}, {"..", ""},
        {"../save.dat", ""},          {"a/../../save.dat", ""},         {"a/..", ""}, {{"a\0b", 3}, ""},
    };
    for (const auto& c : cases) {
        const Result<std::string> path = pathInside("/data", c.name);
        EXPECT_EQ(*path, c.path) << c.name;
        EXPECT_EQ(bool(path), *c.path != 0) << c.name;
    }
}

TEST(Files, TemporaryFoldersGoWithTheirContentOnly) {
    const TemporaryFolder kept;
    ASSERT_TRUE(writeFile(kept.path() + "/file", ""));
    std::string path;
    {
        const TemporaryFolder folder;
        path = folder.path();
        ASSERT_TRUE(makeFolder(path + "/sub"));
        ASSERT_TRUE(writeFile(path + "/sub/file", ""));
        std::filesystem::create_directory_symlink(kept.path(), path + "/link");
    }
    EXPECT_FALSE(fileExists(path));
    EXPECT_TRUE(fileExists(kept.path() + "/file"));
}
