#include "core/time/TimeService.h"

#include "core/services_game.h"
#include "core/time/TimeMessages.h"
#include "engine/platform/events.h"
#include "support/allocations.h"

static constexpr int64_t Hour = 3600 * TicksPerSecond;

namespace {
// Records which of its timers were called.
struct Timers : LivingObject {
    explicit Timers(TimeService& t) : time(t) {}
    ~Timers() override { end(); }
    TimeService& time;
    std::string called;
    void add(char name) {
        time.AddBatchTick(callback([this, name] { call(name); }));
    }
    virtual void call(char name) { called += name; }
    std::string take() { return std::exchange(called, ""); }
};

struct TimeServiceTest : testing::Test, LivingObject {
    TemporaryFolder data;
    LogRecorder log;
    ServicesGame game{data};
    TimeService& time = game.time();
    std::string frame() {
        game.game.frame(0.1);
        return timers.take();
    }
    Timers timers{time};
};
}  // namespace

TEST_F(TimeServiceTest, CallsFiveTimersAFrameInTurn) {
    for (char name : {'A', 'B', 'C', 'D', 'E', 'F', 'G'}) timers.add(name);
    on(time.OnUpdate, [this] { timers.called += '.'; });
    EXPECT_EQ(frame(), "") << "the level clock does not run yet";
    time.StartTickOnUpdate();
    for (const char* expected : {"ABCDE.", "FG.", "ABCDE."}) EXPECT_EQ(frame(), expected);

    time.Update(1, time.NowTicks(), true);
    EXPECT_EQ(timers.take(), "ABCDEFG.");
    EXPECT_EQ(frame(), "FG.") << "goes on where it was";
    time.StopTickOnUpdate();
    EXPECT_EQ(frame(), "");
}

TEST_F(TimeServiceTest, NoAnswerOfTheServerMovesAHeldClock) {
    game.wait(time.SetNowTicks());
    time.Update(0, time.NowTicks() - 8 * Hour, false);
    const int64_t then = time.NowTicks();
    {
        const ClockHold hold(time);
        game.wait(time.SetNowTicks());
        EXPECT_EQ(time.NowTicks(), then);
    }
    game.wait(time.SetNowTicks());
    EXPECT_GT(time.NowTicks(), then + 7 * Hour);
}

TEST_F(TimeServiceTest, ATimerThatFailsStopsNobodyElse) {
    struct Failing : LivingObject {
        explicit Failing(TimeService& time) {
            time.AddBatchTick(callback(&Failing::Fail));
            on(time.OnUpdate, &Failing::Fail);
        }
        ~Failing() override { end(); }
        void Fail() { throw Error("the oven is cold"); }
    };
    std::optional<Failing> failing(time);
    timers.add('A');
    on(time.OnUpdate, [this] { timers.called += '.'; });
    time.StartTickOnUpdate();
    EXPECT_EQ(frame(), "A.");
    EXPECT_EQ(frame(), "A.");
    EXPECT_TRUE(log.has("the oven is cold"));

    LogRecorder::text().clear();
    failing.reset();
    EXPECT_EQ(frame(), "A.");
    EXPECT_EQ(LogRecorder::text(), "") << "nobody calls what has ended";
}

TEST_F(TimeServiceTest, TimersMayComeAndGoWhileTheyAreCalled) {
    struct Restless : Timers {
        explicit Restless(TimeService& t) : Timers(t) { time.AddBatchTick(callback(&Restless::Leave)); }
        void call(char name) override {
            Timers::call(name);
            if (name == 'B') time.RemoveBatchTick(callback(&Restless::Leave));
            if (name == 'C') add('N');
        }
        void Leave() { called += 'L'; }
    } restless(time);
    for (char name : {'A', 'B', 'C', 'D', 'E', 'F'}) restless.add(name);
    time.StartTickOnUpdate();
    frame();
    EXPECT_EQ(restless.take(), "LABCD");
    frame();
    EXPECT_EQ(restless.take(), "EFN");
}

TEST_F(TimeServiceTest, AsksForNoMemoryInALargeLevel) {
    int calls = 0;
    for (int i = 0; i < 1000; ++i) time.AddBatchTick(callback([&calls] { ++calls; }));
    // Adding the same listener twice has no effect, so each of these captures a different `i`.
    for (int i = 0; i < 200; ++i) on(time.OnUpdate, [&calls, i] { calls += i >= 0; });
    time.StartTickOnUpdate();
    const long before = allocations();
    for (int i = 0; i < 400; ++i) time.Tick();
    EXPECT_EQ(allocations() - before, 0);
    EXPECT_EQ(calls, 400 * 205);
}

TEST_F(TimeServiceTest, GoesOnWithTheFrames) {
    const int64_t start = time.NowTicks();
    const auto passed = [&] { return time.NowTicks() - start; };
    time.StartTickOnUpdate();
    game.game.frame(0.25);
    EXPECT_EQ(passed(), 2'500'000);
    time.TimeDebugMultiplier = 4;
    game.game.frame(0.25);
    EXPECT_EQ(passed(), 12'500'000);
    EXPECT_EQ(time.DeltaTicks(), 2'500'000);
    time.BlockTimeUpdates(true);
    game.game.frame(0.25);
    EXPECT_EQ(passed(), 12'500'000);
}

TEST_F(TimeServiceTest, IsSetFromTheServerWhenTheProgramPausesAndResumes) {
    game.wait(time.SetNowTicks());
    std::vector<double> skips;
    on([&](const TriggerTimeSkipEvent& message) { skips.push_back(message.SecondsToSkip); });
    publish(ProgramPaused{false});
    game.game.frame(0.1);
    EXPECT_TRUE(skips.empty()) << "while a level starts";
    time.StartTickOnUpdate();
    time.Update(0, time.NowTicks() - SecondsToTicks(60), false);
    for (bool paused : {true, false}) publish(ProgramPaused{paused});
    game.game.frame(0.1);
    EXPECT_EQ(skips, std::vector<double>({0, 0}));
    EXPECT_NEAR(double(time.NowTicks() - game.deviceTicks()), 0, TicksPerSecond);
}

TEST_F(TimeServiceTest, IsPutRightOnlyBetweenTwoLevels) {
    int found = 0;
    on(time.OnFoundWrong, [&found] { ++found; });
    for (const int hoursAhead : {-3, 3}) {
        SCOPED_TRACE(hoursAhead);
        time.StartTickOnUpdate();
        time.Update(0, game.deviceTicks() + hoursAhead * Hour, false);
        const auto hoursWrong = [&] { return TicksToSeconds(time.NowTicks() - game.deviceTicks()) / 3600; };
        found = 0;
        run(time.FollowServer());
        Task<bool> correction = time.SetBetweenLevels();
        game.game.run(1);
        EXPECT_EQ(found, 1);
        EXPECT_NEAR(hoursWrong(), hoursAhead, 0.01);
        time.StopTickOnUpdate();
        game.game.run(1);
        EXPECT_EQ(correction.result(), hoursAhead < 0) << "whether it was behind";
        EXPECT_NEAR(hoursWrong(), 0, 0.01);
    }
}

TEST(TimeServiceRestart, SkippedTimeStaysSkipped) {
    TemporaryFolder data;
    {
        ServicesGame game(data);
        game.time().SkipActualTime(3600);
        EXPECT_NEAR(double(game.time().NowTicks() - game.deviceTicks()), Hour, TicksPerSecond);
    }
    for (bool fromDevice : {false, true}) {
        ServicesGame game(data);
        if (fromDevice) game.preferences.setInt("Debug_UseLocalTime", 0);
        game.wait(game.time().SetNowTicks());
        EXPECT_NEAR(double(game.time().NowTicks() - game.deviceTicks()), Hour, 2 * TicksPerSecond);
    }
}
