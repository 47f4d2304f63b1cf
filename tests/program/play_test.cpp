#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"

// Runs the script `play` through a symlink, in a fake project whose programs only record how they were called.
TEST(Play, StartsThroughALink) {
    const TemporaryFolder folder;
    const std::filesystem::path at = folder.path();
    for (const char* part : {"project/tools", "project/build", "bin"}) std::filesystem::create_directories(at / part);
    std::filesystem::copy("play", at / "project/play");
    for (const char* program : {"tools/setup", "tools/build", "build/tollmark"}) {
        const std::filesystem::path file = at / "project" / program;
        ASSERT_TRUE(writeFile(file.string(), "#!/bin/sh\necho \"${0##*/} $*\" >>" + (at / "told").string() + "\n"));
        std::filesystem::permissions(file, std::filesystem::perms::owner_all);
    }
    std::filesystem::create_symlink("../project/play", at / "bin/tollmark");
    EXPECT_EQ(std::system(((at / "bin/tollmark").string() + " --help").c_str()), 0);
    EXPECT_EQ(readFile((at / "told").string()).value, "setup \nbuild tollmark\ntollmark --help\n");
}
