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

// Twelve tests whose pictures together use every rendering feature of the game.
static constexpr std::string_view telling =
    "LongDrivers.Quarry:Gallery.Popups_ChestInfo:Gallery.HUD_Beginning:Gallery.HUD_Shop:Gallery.HUD_Wumbles:"
    "Gallery.Popups_MultiRewards_Closed:Gallery.Popups_MultiRewards_WumbleAwake:Gallery.Popups_PetWumble_Outfits:"
    "Gallery.MagicWumbles_InfoPopup_Owned:Gallery.MiniGame_JubbleDrop_HUD_Go:Gallery.MiniGame_RevUvoduzu_HUD_Paused:"
    "Gallery.FTUE_FTUEDarkenatorPanel";

// The workers have been digging for long enough to be drawn as impostors (cached images).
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

// Runs tests in a new process, because a process cannot change its graphics driver. Returns their output if one fails,
// otherwise an empty string.
static std::string runTests(std::string_view tests, const std::string& environment, const std::string& folder) {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string command = format("{} GALLERY_FOLDER='{}' '{}' --gtest_brief=1 --gtest_filter='{}' 2>&1",
                                       environment, folder, program, tests);
    FILE* pipe = popen(command.c_str(), "r");
    std::string output;
    for (char part[4096]; const size_t size = fread(part, 1, sizeof part, pipe);) output.append(part, size);
    return pclose(pipe) == 0 ? "" : output;
}

// Returns the number of blocks of 4 x 4 pixels whose average colour differs by more than anti-aliasing can explain.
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
        // In Mesa, glCopyImageSubData works even in OpenGL ES, unless GL_ARB_copy_image is disabled.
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
    // None of these pictures makes the atlas grow, so that is tested separately.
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
