#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>

#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

namespace {
// Runs the real program with an off-screen window, and kills it in the destructor.
class Player {
public:
    explicit Player(const std::string& data) {
        int ends[2];
        if (pipe(ends) < 0) return;
        _process = fork();
        if (!_process) {
            dup2(ends[1], STDERR_FILENO);
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            setenv("SDL_AUDIODRIVER", "dummy", 1);
            const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tollmark";
            alarm(600);  // ends the program if it hangs
            execl(program.c_str(), "tollmark", "--data", data.c_str(), "--size", "90x160", "--verbose", nullptr);
            _exit(1);
        }
        close(ends[1]);
        _log = ends[0];
    }
    ~Player() {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        close(_log);
    }
    void stopFor(unsigned seconds) {
        kill(_process, SIGSTOP);
        sleep(seconds);
        kill(_process, SIGCONT);
    }
    // Waits until this text appears in the program's log. Returns false if the program ends first.
    bool waitFor(std::string_view text) {
        char part[4096];
        while (log.find(text) == log.npos) {
            const ssize_t size = read(_log, part, sizeof part);
            if (size <= 0) return false;
            log.append(part, size);
        }
        return true;
    }
    std::string log;

private:
    pid_t _process = -1;
    int _log = -1;
};
}  // namespace

// The game saves when a level starts. A kill around that moment must not damage the save.
TEST(KilledGame, NeverLeavesAnUnreadableSave) {
    const TemporaryFolder data;
    Preferences(data.path() + "/preferences.json").setInt("dataConsent", 3);
    std::minstd_rand random(1);
    for (int i = 0; i < 10; ++i) {
        const bool hasSave = fileExists(data.path() + "/PlayerData.dat");
        Player player(data.path());
        ASSERT_TRUE(player.waitFor("Custom: Enter_MiningGame")) << player.log;
        if (hasSave) EXPECT_EQ(player.log.find("SaveData Created!"), player.log.npos) << "after " << i << " kills";
        EXPECT_EQ(player.log.find("Failed to load save data"), player.log.npos) << player.log;
        usleep(random() % 15000);
    }
    const Result<std::vector<std::string>> files = listFolder(data.path());
    for (const std::string& name : *files) EXPECT_EQ(name.find("damaged"), name.npos) << name;
}

// Suspends the process for a while, as when a laptop's lid is closed. Frame times do not include this gap, so the game
// must set its clock again.
TEST(StoppedGame, GoesOnAsAfterAPause) {
    const TemporaryFolder data;
    Preferences(data.path() + "/preferences.json").setInt("dataConsent", 3);
    Player player(data.path());
    ASSERT_TRUE(player.waitFor("Custom: Enter_MiningGame")) << player.log;
    player.stopFor(3);
    EXPECT_TRUE(player.waitFor("goes on as after a pause")) << player.log;
}
