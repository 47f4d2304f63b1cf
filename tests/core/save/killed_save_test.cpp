#include <gtest/gtest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <filesystem>
#include <random>

#include "core/save/ScrambledText.h"
#include "engine/storage/files.h"

static const std::string saver = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "saver";

TEST(KilledWhileSaving, AThousandTimesAWholeSaveIsLeft) {
    const TemporaryFolder data;
    const std::string file = data.path() + "/PlayerData.dat";
    std::minstd_rand random(1);
    int output[2];
    ASSERT_EQ(pipe(output), 0);
    posix_spawn_file_actions_t toPipe;
    posix_spawn_file_actions_init(&toPipe);
    posix_spawn_file_actions_adddup2(&toPipe, output[1], STDOUT_FILENO);

    long last = 0;
    for (int i = 0; i < 1000; ++i) {
        const std::string next = format("{}", last + 1);
        const char* arguments[] = {"saver", file.c_str(), next.c_str(), nullptr};
        pid_t process;
        ASSERT_EQ(posix_spawn(&process, saver.c_str(), &toPipe, nullptr, const_cast<char**>(arguments), nullptr), 0);
        char saved;
        ASSERT_EQ(read(output[0], &saved, 1), 1);
        usleep(random() % 1000);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);

        const Result<std::string> left = Unscramble(*readFile(file), "phrase");
        ASSERT_TRUE(left) << "after " << i << " kills: " << left.error;
        const long number = std::atol(left->c_str());
        ASSERT_TRUE(left->ends_with(format("x {}", number))) << "after " << i << " kills";
        ASSERT_GT(number, last);
        last = number;
    }
    posix_spawn_file_actions_destroy(&toPipe);
}
