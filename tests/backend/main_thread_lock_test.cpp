#include "backend/client/MainThreadLock.h"

#include "backend/backend_game.h"
#include "engine/platform/events.h"

struct Saver : LivingObject {
    MainThreadLock& lock;
    std::string& story;
    Saver(MainThreadLock& l, std::string& s) : lock(l), story(s) {}
    ~Saver() override { end(); }

    Task<> Save(std::string name, double time) {
        const MainThreadLock::Holding holding =
            co_await lock.Lock(name, 15, callback([this] { story += lock.LockActive() ? "held " : "free "; }));
        story += name + " ";
        co_await seconds(time);
        if (time == 7) throw Error("no luck");
        story += "done ";
    }
};

struct MainThreadLocks : testing::Test {
    TemporaryFolder data;
    BackendGame game{data};
    MainThreadLock& lock = (game.scope.service<MainThreadLock>(), game.scope.get<MainThreadLock>());
    std::string story;
    std::unique_ptr<Saver> saver = std::make_unique<Saver>(lock, story);
    LogRecorder log;
};

TEST_F(MainThreadLocks, LetOneRunAfterTheOther) {
    run(saver->Save("A", 1));
    EXPECT_EQ(story, "A ") << "a free lock costs no frame";
    run(saver->Save("B", 7));
    run(saver->Save("C", 1));
    EXPECT_EQ(lock.CurrentLockReason(), "A");
    game.game.run(10);
    EXPECT_EQ(story, "A done free B free C done free ") << "an error gives it back too";
}

TEST_F(MainThreadLocks, AreFreeWhenTheirHolderEnds) {
    run(saver->Save("A", 100));
    game.game.run(1);
    saver.reset();
    EXPECT_FALSE(lock.LockActive());
}

TEST_F(MainThreadLocks, TellOfALongWaitOnceForEachHolder) {
    run(saver->Save("first", 40));
    run(saver->Save("second", 40));
    run(saver->Save("third", 1));
    game.game.run(14.9);
    EXPECT_FALSE(log.has("Long wait"));
    game.game.run(20);
    EXPECT_TRUE(log.has("Long wait for main thread lock, trying to: second, waiting: first, waiting on stack: \n"));
    EXPECT_TRUE(log.has("main_thread_lock_test.cpp:"));
    EXPECT_EQ(log.text().find("Long wait"), log.text().rfind("Long wait"));
    game.game.run(10);
    EXPECT_TRUE(log.has("trying to: third, waiting: second"));
}

TEST_F(MainThreadLocks, DoNotCountTheTimeInTheBackground) {
    run(saver->Save("first", 40));
    run(saver->Save("second", 1));
    publish(ProgramFocused{false});
    game.game.run(50);
    EXPECT_EQ(story, "first done free second done free ");
    EXPECT_FALSE(log.has("Long wait"));
}
