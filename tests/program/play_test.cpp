#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"

// The script `play` in a fake project, whose programs only record how they were called.
class Play : public testing::Test {
protected:
    Play() {
        for (const char* part : {"project/tools", "project/build", "bin"})
            std::filesystem::create_directories(at / part);
        std::filesystem::copy("play", at / "project/play");
        for (const char* program : {"tools/setup", "tools/build", "build/tollmark"})
            addProgram(std::string("project/") + program, record);
    }
    void addProgram(const std::string& file, const std::string& script) const {
        EXPECT_TRUE(writeFile((at / file).string(), "#!/bin/sh\n" + script + "\n"));
        std::filesystem::permissions(at / file, std::filesystem::perms::owner_all);
    }
    std::string toldBy(const std::string& command) const {
        std::filesystem::remove(at / "told");
        EXPECT_EQ(std::system(command.c_str()), 0) << command;
        return readFile((at / "told").string()).value;
    }

    const TemporaryFolder folder;
    const std::filesystem::path at = folder.path();
    const std::string record = "echo \"${0##*/} $*\" >>" + (at / "told").string();
};

TEST_F(Play, StartsThroughALink) {
    std::filesystem::create_symlink("../project/play", at / "bin/tollmark");
    EXPECT_EQ(toldBy((at / "bin/tollmark").string() + " --help"), "setup \nbuild tollmark\ntollmark --help\n");
}

TEST_F(Play, BuildsAndPlaysAsTheOwnerAfterSudo) {
    const std::string play = (at / "project/play").string();
    addProgram("bin/stat", "echo ${OWNER:-ann}");  // who owns the project
    addProgram("bin/id", "echo $ID");
    addProgram("bin/chown", record);
    addProgram("bin/sudo", record);
    const std::string with = "PATH=" + (at / "bin").string() + ":$PATH ";
    EXPECT_EQ(toldBy(with + "ID=0 SUDO_USER=ann " + play + " --help"),
              "setup \nchown -R ann: " + (at / "project/build").string() + "\nsudo -EHu ann " + play + " --help\n");
    for (const char* user :
         {"ID=1000 SUDO_USER=ann ", "ID=0 SUDO_USER=ben ", "ID=0 SUDO_USER=root OWNER=root ", "ID=0 "})
        EXPECT_EQ(toldBy(with + user + play), "setup \nbuild tollmark\ntollmark \n") << user;
}

TEST_F(Play, BuildsAgainAfterTheProjectWasMoved) {
    for (const char* file : {"tools/build", "tools/clang.sh"})
        std::filesystem::copy(file, at / "project" / file, std::filesystem::copy_options::overwrite_existing);
    EXPECT_TRUE(writeFile((at / "project/CMakeLists.txt").string(), R"(
        cmake_minimum_required(VERSION 3.25)
        project(game NONE)
        set(LIBRARIES_zlib_MODULE_NAME zlib CACHE INTERNAL "")
        add_custom_target(tollmark))"));
    EXPECT_EQ(toldBy((at / "project/play").string()), "setup \ntollmark \n");
    std::filesystem::rename(at / "project", at / "moved");
    EXPECT_EQ(toldBy((at / "moved/play").string()), "setup \ntollmark \n");
}

TEST_F(Play, LooksForPackagesOncePerComputer) {
    std::filesystem::copy("tools/setup", at / "project/tools/setup", std::filesystem::copy_options::overwrite_existing);
    EXPECT_TRUE(writeFile((at / "project/tools/packages.txt").string(), "cmake\n"));
    addProgram("bin/apt-get", "echo apt-get >>" + (at / "told").string());
    addProgram("bin/cat", "/bin/cat \"$1\" && echo ${2:+$COMPUTER}");  // the list, and the ID of the computer
    const std::string play = "PATH=" + (at / "bin").string() + ":$PATH " + (at / "project/play").string();
    for (const char* computer : {"COMPUTER=1 ", "COMPUTER=2 "}) {
        EXPECT_EQ(toldBy(computer + play), "apt-get\nbuild tollmark\ntollmark \n") << computer;
        EXPECT_EQ(toldBy(computer + play), "build tollmark\ntollmark \n") << computer;
    }
}
