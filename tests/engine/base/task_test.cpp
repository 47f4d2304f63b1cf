#include "engine/base/task.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "support/log_recorder.h"

struct Knock {
    int strength = 0;
};

struct Actor : LivingObject {
    std::vector<std::string>& story;
    explicit Actor(std::vector<std::string>& s) : story(s) {}
    ~Actor() override { end(); }

    struct Local {  // records when a coroutine's local variables are destroyed
        Actor& actor;
        ~Local() { actor.story.push_back("local gone"); }
    };
    Task<int> Walk(double time) {
        Local local{*this};
        story.push_back("walks");
        co_await seconds(time);
        story.push_back("arrived");
        co_return 7;
    }
    Task<> Fail() {
        co_await nextFrame();
        throw Error("stumbled");
    }
    Task<> Follow(Actor* leader) {
        try {
            story.push_back(format("got {}", co_await leader->Walk(1)));
        } catch (const Cancelled&) {
            story.push_back("leader lost");
        }
    }
    Task<> FollowStroll(Actor* leader) {
        try {
            story.push_back(format("strolled {}", co_await leader->stroll));
        } catch (const Cancelled&) {
            story.push_back("stroll lost");
        } catch (const Error& error) {
            story.push_back(error.what());
        }
    }
    Task<> HurryTwice() {
        if (!co_await within(0.5, Walk(1))) story.push_back("too late");
        if (co_await within(0.5, Walk(0.1)) == 7) story.push_back("in time");
    }
    Task<> Restart() {
        Local local{*this};
        co_await nextFrame();
        sequence = Restarted();
        story.push_back("still runs");
        co_await nextFrame();
        story.push_back("never");
    }
    Task<> Restarted() {
        co_await nextFrame();
        story.push_back("again");
    }
    Task<> Listen(CancelToken token) {
        auto loud = [](const Knock& knock) { return knock.strength > 3; };
        const auto knock = co_await nextMessage<Knock>(1, loud, token);
        story.push_back(knock ? format("heard {}", knock->strength) : "heard nothing");
    }
    Task<> EndItself() {
        Local local{*this};
        end();
        story.push_back("goes on to its next wait");
        co_await nextFrame();
        story.push_back("never");
    }
    Task<> sequence;
    Task<int> stroll;
};

using Story = std::vector<std::string>;

struct Tasks : testing::Test {
    Game game;
    Story story;
    Actor actor{story};
};

TEST_F(Tasks, RunAtOnceAndWaitInGameTime) {
    game.timeScale = 2;
    Task<int> walk = actor.Walk(1);
    EXPECT_EQ(story, Story{"walks"});
    game.frame(0.4);
    EXPECT_TRUE(walk.running());
    game.frame(0.1);
    EXPECT_TRUE(walk.done());
    EXPECT_EQ(walk.result(), 7);
}

TEST_F(Tasks, StopWhereTheyWaitWhenTheirOwnerEnds) {
    Actor follower(story);
    auto leader = std::make_unique<Actor>(story);
    run(follower.Follow(leader.get()));
    game.frame(0.1);
    leader.reset();
    EXPECT_EQ(story, (Story{"walks", "local gone"}));
    game.frame(0.1);
    EXPECT_EQ(story.back(), "leader lost");

    run(follower.Follow(&actor));
    follower.end();
    story.clear();
    game.run(2);
    EXPECT_TRUE(story.empty()) << "awaited tasks end with who awaits them";
}

// The waiting coroutine must not take its result from the new task, which has none yet.
TEST_F(Tasks, WhoAwaitsOneThatIsReplacedHearsThatItWasCancelled) {
    actor.stroll = actor.Walk(1);
    run(actor.FollowStroll(&actor));
    actor.stroll = actor.Walk(1);
    game.frame(0.1);
    EXPECT_EQ(story.back(), "stroll lost");

    auto leader = std::make_unique<Actor>(story);
    leader->stroll = leader->Walk(1);
    run(actor.FollowStroll(leader.get()));
    leader.reset();
    game.frame(0.1);
    EXPECT_EQ(story.back(), "stroll lost") << "the place where the task stood is gone too";
}

TEST_F(Tasks, AreAwaitedByOne) {
    actor.stroll = actor.Walk(1);
    run(actor.FollowStroll(&actor));
    run(actor.FollowStroll(&actor));
    EXPECT_EQ(story.back(), "a task is awaited by two") << "the first would wait for ever";
    game.run(2);
    EXPECT_EQ(story.back(), "strolled 7");
}

TEST_F(Tasks, EndTheirOwnOwner) {
    run(actor.EndItself());
    game.run(1);
    EXPECT_EQ(story, (Story{"goes on to its next wait", "local gone"}));
    run(actor.EndItself());  // started after its owner has ended, so it also stops at its first co_await
    EXPECT_EQ(story.size(), 4u);
}

TEST_F(Tasks, TimeOutsEndTheTask) {
    run(actor.HurryTwice());
    game.run(2);
    EXPECT_EQ(story, (Story{"walks", "local gone", "too late", "walks", "arrived", "local gone", "in time"}));
}

TEST_F(Tasks, AssigningCancelsTheOldOneEvenFromInside) {
    actor.sequence = actor.Restart();
    game.run(1);
    EXPECT_EQ(story, (Story{"still runs", "local gone", "again"}));
}

TEST_F(Tasks, ErrorsReachWhoWaitsOrTheLog) {
    LogRecorder log;
    Task<> failing = actor.Fail();
    game.frame(0.1);
    EXPECT_THROW(failing.result(), Error);
    EXPECT_FALSE(log.has("stumbled"));
    run(actor.Fail());
    game.frame(0.1);
    EXPECT_TRUE(log.has("[Actor] stumbled"));
}

TEST_F(Tasks, WaitForAMessage) {
    struct Case {
        int strength;
        bool cancel;
        const char* result;
    };
    for (const Case& each : {Case{3, false, "heard nothing"}, {4, false, "heard 4"}, {3, true, "heard nothing"}}) {
        Cancellation cancellation;
        run(actor.Listen(CancelToken(cancellation)));
        if (each.cancel) cancellation.cancel();
        publish(Knock{each.strength});
        publish(Knock{1});
        game.frame(0.1);
        EXPECT_EQ(story.empty(), each.strength == 3 && !each.cancel);
        game.frame(1);
        EXPECT_EQ(story, Story{each.result});
        story.clear();
    }
}

TEST_F(Tasks, AConditionThatThrowsFailsItsTask) {
    struct Careless : LivingObject {
        Task<> Wait() {
            co_await until([] { return Ref<LivingObject>()->ended(); });
        }
        ~Careless() override { end(); }
    } careless;
    LogRecorder log;
    run(careless.Wait());
    game.frame(0.1);
    EXPECT_TRUE(log.has("an empty reference to a LivingObject was used"));
}
