#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <vector>

#include "engine/base/format.h"
#include "engine/draw/picture.h"
#include "engine/storage/files.h"
#include "level/workers/WorkerFactory.h"
#include "support/driver.h"

// A dozen of the tests' pictures, which together need everything that the game draws with.
static constexpr std::string_view telling =
    "LongDrivers.Quarry:Gallery.Popups_ChestInfo:Gallery.HUD_Beginning:Gallery.HUD_Shop:Gallery.HUD_Wumbles:"
    "Gallery.Popups_MultiRewards_Closed:Gallery.Popups_MultiRewards_WumbleAwake:Gallery.Popups_PetWumble_Outfits:"
    "Gallery.MagicWumbles_InfoPopup_Owned:Gallery.MiniGame_JubbleDrop_HUD_Go:Gallery.MiniGame_RevUvoduzu_HUD_Paused:"
    "Gallery.FTUE_FTUEDarkenatorPanel";

// A crew that has dug for so long that it is shown by impostors.
TEST(LongDrivers, Quarry) {
    Driver game({.level = 30});
    for (int i = 0; i < 21; ++i)
        game.service<WorkerFactory>().CreateNewWorkerInstance(i % 9, RewardBoxTypes::None, {i % 7, i / 7 - 2}, -1,
                                                              true);
    game.lookAt({3, 0, 3});
    game.wait(5);
    for (int i = 0; i < 80; ++i) {
        game.frame();
        game.picture("quarry");
    }
}

// Runs tests in a new process, as a process keeps its graphics driver for good. Returns what they print if one fails.
static std::string runTests(std::string_view tests, const std::string& environment, const std::string& folder) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string command = format("{} GALLERY_FOLDER='{}' '{}' --gtest_brief=1 --gtest_filter='{}' 2>&1",
                                       environment, folder, program, tests);
    FILE* pipe = popen(command.c_str(), "r");
    std::string output;
    for (char part[4096]; const size_t size = fread(part, 1, sizeof part, pipe);) output.append(part, size);
    return pclose(pipe) == 0 ? "" : output;
}

// How many squares of 4 x 4 pixels differ in their average colour by more than the smoothing of an edge explains.
static int difference(const Picture& a, const Picture& b) {
    static constexpr int side = 4, tolerance = 24;
    if (a.width != b.width || a.height != b.height) return a.width * a.height;
    int count = 0;
    for (int top = 0; top + side <= a.height; top += side) {
        for (int left = 0; left + side <= a.width; left += side) {
            int sums[3] = {};
            for (int y = top; y < top + side; ++y)
                for (int x = left; x < left + side; ++x)
                    for (int k = 0; k < 3; ++k) sums[k] += a.at(x, y)[k] - b.at(x, y)[k];
            count += std::ranges::any_of(sums, [](int sum) { return std::abs(sum) > tolerance * side * side; });
        }
    }
    return count;
}

TEST(LongDrivers, DrawTheSamePictures) {
    static constexpr struct {
        const char *name, *environment;
    } drivers[] = {
        {"usual", ""},
        {"ES 3.1", "MESA_GLES_VERSION_OVERRIDE=3.1"},
        // Mesa's glCopyImageSubData works, in OpenGL ES too, until GL_ARB_copy_image is switched off.
        {"no sample masks",
         "MESA_GLES_VERSION_OVERRIDE=3.1 MESA_EXTENSION_OVERRIDE='-GL_OES_sample_variables "
         "-GL_OES_copy_image -GL_EXT_copy_image -GL_ARB_copy_image'"},
        {"one sample", "GALLIUM_DRIVER=softpipe"},
        {"Vulkan", "GALLIUM_DRIVER=zink LIBGL_ALWAYS_SOFTWARE=1"},
    };
    const TemporaryFolder folder;
    std::vector<std::future<std::string>> runs;
    for (const auto& driver : drivers) {
        const std::string place = format("{}/{}", folder.path(), driver.name);
        std::filesystem::create_directory(place);
        runs.push_back(std::async(std::launch::async, runTests, telling, driver.environment, place));
    }
    for (size_t i = 0; i < runs.size(); ++i) EXPECT_EQ(runs[i].get(), "") << drivers[i].name;
    // The atlas does not grow for any of these pictures, so its growth has a test of its own.
    for (const auto& driver : drivers)
        EXPECT_EQ(runTests("Atlas.KeepsItsPicturesWhenItGrows", driver.environment, folder.path()), "") << driver.name;
    int count = 0;
    for (const auto& picture : std::filesystem::directory_iterator(folder.path() + "/usual")) {
        const std::string name = picture.path().filename();
        if (name.starts_with("sheet")) continue;
        ++count;
        const Picture usual = Picture::readPng(picture.path());
        for (const auto& driver : drivers)
            EXPECT_LT(difference(usual, Picture::readPng(format("{}/{}/{}", folder.path(), driver.name, name))), 60)
                << "of 32,400 squares in " << name << ", with " << driver.name;
    }
    EXPECT_EQ(count, 12);
}
