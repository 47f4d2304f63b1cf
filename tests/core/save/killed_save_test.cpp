#include <signal.h>
#include <sys/wait.h>

#include <random>

#include "core/services_game.h"
#include "engine/storage/disk.h"

namespace {
struct Saver {
    TemporaryFolder data;
    OutsideGame game{data};
    SaveData save{.PlayerAccountData = Record<AccountData>()};
    std::optional<SaveFile> file;
    int saved[2];  // a pipe
    Saver() {
        const Scope::Injecting here(game.scope);
        file.emplace();
        if (pipe(saved) < 0) throw Error("no pipe");
        diskCalls.flush = [](int) { return 0; };  // which only matters when the whole machine dies
        // What is done only once in a process would take most of the time of a thousand copies.
        saveNext();
        tell();
        wait();
    }
    ~Saver() { diskCalls.flush = fsync; }

    // Each save has its number at two distant places.
    void saveNext() {
        AccountData& account = *save.PlayerAccountData;
        account.AllRecordedABTests = {format("{}", account.SaveVersion.SaveCount)};
        file->Write(save, "");
    }
    void tell() {
        if (write(saved[1], "", 1) != 1) throw Error("nobody listens");
    }
    void wait() {
        char sign;
        if (read(saved[0], &sign, 1) != 1) throw Error("nobody saves");
    }
};
}  // namespace

class KilledWhileSaving : public testing::TestWithParam<int> {};

TEST_P(KilledWhileSaving, LeavesAWholeSave) {
    Saver saver;
    std::minstd_rand random(GetParam());
    uint64_t last = 0;
    for (int i = 0; i < 250; ++i) {
        const pid_t process = fork();
        ASSERT_GE(process, 0);
        if (!process) {
            saver.saveNext();
            saver.tell();
            while (true) saver.saveNext();
        }
        saver.wait();
        usleep(random() % 1000);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);

        SaveData left;
        ASSERT_EQ(saver.file->Load(left), SaveGameSources::LocalSaveFile) << "after " << i << " kills";
        const SaveVersion& version = left.PlayerAccountData->SaveVersion;
        ASSERT_EQ(left.PlayerAccountData->AllRecordedABTests.at(0), format("{}", version.SaveCount));
        ASSERT_GT(version.SaveCount, last);
        last = version.SaveCount;
        saver.save = left;
        saver.save.PlayerAccountData->SaveVersion.SaveCount++;
    }
}

// A thousand times, in parts that can run side by side.
INSTANTIATE_TEST_SUITE_P(Part, KilledWhileSaving, testing::Range(1, 5));
