#include "engine/base/living_object.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/task.h"
#include "support/allocations.h"
#include "support/log_recorder.h"

struct GateOpened {
    int position = 0;
};
struct AskPosition {
    int position = 0;
};
struct ClaimedPosition {
    int Priority = 0;
    std::string_view source;
};

struct Door : LivingObject {
    Event<int> onKnock;
    std::vector<int> heard;
    void Hear(const GateOpened& message) { heard.push_back(message.position); }
    void HearKnock(int strength) { heard.push_back(strength); }
    void HearNothing() { heard.push_back(0); }

    using LivingObject::callback;
    using LivingObject::off;
    using LivingObject::on;
    ~Door() override { end(); }
};

TEST(LivingObject, ReferencesAreEmptyBeforeTheDestructorBegins) {
    struct Watched : LivingObject {
        Ref<Watched> self = this;
        bool* emptyInDestructor;
        ~Watched() override { *emptyInDestructor = !self; }
    };
    bool empty = false;
    auto* watched = new Watched;
    watched->emptyInDestructor = &empty;
    const Ref<LivingObject> reference = watched;
    EXPECT_TRUE(reference);
    watched->end();
    EXPECT_FALSE(reference);
    EXPECT_FALSE(Ref<Watched>(watched)) << "a reference made after the end is empty too";
    delete watched;
    EXPECT_TRUE(empty);

    Door next;  // reuses the freed slot in the table of references
    EXPECT_FALSE(reference);
    EXPECT_THROW(reference->ended(), Error);
}

TEST(LivingObject, HandlersMayComeGoAndPublishWhileAMessageIsDelivered) {
    Game game;
    Door first, late, last;
    auto leaving = std::make_unique<Door>();
    std::vector<int> order;
    first.on([&](const GateOpened& message) {
        order.push_back(1);
        if (message.position) return;
        leaving.reset();
        late.on(&Door::Hear);
        last.off(&Door::Hear);
        publish(GateOpened{5});
        order.push_back(2);
    });
    leaving->on(&Door::Hear);
    last.on(&Door::Hear);
    last.on([&](const GateOpened&) { order.push_back(3); });

    publish(GateOpened{0});
    EXPECT_EQ(order, (std::vector{1, 1, 3, 2, 3})) << "the inner message is delivered first";
    EXPECT_EQ(late.heard, std::vector{5}) << "who comes during a delivery hears the next one";
    EXPECT_TRUE(last.heard.empty());
}

// A purchase announces each of its steps. If a price label fails to hear one, the player must still get everything.
TEST(LivingObject, AHandlersErrorStopsNeitherTheOthersNorThePublisher) {
    Game game;
    const LogRecorder log;
    Door broken, door;
    broken.on([](const GateOpened& message) { throw Error("stuck at {}", message.position); });
    door.on(&Door::Hear);
    for (const int position : {1, 2}) publish(GateOpened{position});
    EXPECT_EQ(door.heard, (std::vector{1, 2}));
    EXPECT_EQ(log.text(), "[GateOpened] stuck at 1\n[GateOpened] stuck at 2\n");

    EXPECT_THROW(publishOrThrow(GateOpened{3}), Error);
    EXPECT_EQ(door.heard.size(), 2u);

    broken.on([](const AskPosition&) { throw Cancelled(); });
    EXPECT_THROW(publish(AskPosition{}), Cancelled) << "this is no error, but ends a coroutine";
}

// Repeatedly subscribing during an event and unsubscribing afterwards must not use up memory. Counters in the HUD do
// this: when a payout arrives during a tick, they subscribe to the ticks until they show the new amount.
TEST(LivingObject, WhoComesAndGoesDuringCallsLeavesNothingBehind) {
    Game game;
    Door door, counter;
    door.on(door.onKnock, [&](int) { counter.on(door.onKnock, &Door::HearKnock); });
    const auto knock = [&](int times) {
        for (int i = 0; i < times; ++i) {
            door.onKnock(1);
            counter.off(door.onKnock, &Door::HearKnock);
        }
    };
    knock(3);
    const long before = allocations();
    knock(1000);
    EXPECT_EQ(allocations(), before);
}

TEST(LivingObject, ASubscriptionEndsWithItsGame) {
    Door door;
    {
        Game game;
        door.on(&Door::Hear);
        publish(GateOpened{1});
    }
    Game game;
    publish(GateOpened{2});
    EXPECT_EQ(door.heard, std::vector{1});
}

TEST(LivingObject, CallbacksCompareAndFallSilent) {
    Door bell;
    auto door = std::make_unique<Door>();
    Callback<int> knock = door->callback(&Door::HearKnock);
    EXPECT_EQ(knock, Callback<int>(door->callback(&Door::HearKnock)));
    EXPECT_NE(knock, Callback<int>(bell.callback(&Door::HearKnock)));
    EXPECT_NE(knock, Callback<int>(door->callback(&Door::HearNothing)));

    door->on(bell.onKnock, &Door::HearKnock);
    door->on(bell.onKnock, &Door::HearNothing);
    bell.onKnock(4);
    EXPECT_EQ(door->heard, (std::vector{4, 0}));
    door->off(bell.onKnock, &Door::HearKnock);
    bell.onKnock(4);
    EXPECT_EQ(door->heard, (std::vector{4, 0, 0}));
    bell.onKnock.clear();
    bell.onKnock(4);
    EXPECT_EQ(door->heard.size(), 3u);

    door->on(bell.onKnock, &Door::HearKnock);
    door.reset();
    EXPECT_FALSE(knock);
    knock(1);
    bell.onKnock(1);
    EXPECT_TRUE(bell.onKnock.empty());
    Callback<int>()(1);  // an empty callback does nothing
}

TEST(LivingObject, TheAnswerOfHighestPriorityCounts) {
    Game game;
    EXPECT_FALSE(ask<ClaimedPosition>(AskPosition{}));
    Door door;
    door.on([](const AskPosition&) { publish(ClaimedPosition{5, "low"}); });
    door.on([](const AskPosition&) { publish(ClaimedPosition{9, "first"}); });
    door.on([](const AskPosition&) { publish(ClaimedPosition{9, "second"}); });
    EXPECT_EQ(ask<ClaimedPosition>(AskPosition{})->source, "first");
    EXPECT_EQ(askAll<ClaimedPosition>(AskPosition{}).size(), 3u);
    EXPECT_TRUE(channel<ClaimedPosition>->empty()) << "nobody listens after the question";
}

static PerGame<int> counter = 3;
TEST(LivingObject, PerGameVariablesAreFreshForEveryGame) {
    for (int i = 0; i < 2; ++i) {
        Game game;
        EXPECT_EQ(*counter, 3);
        counter = 8;
        EXPECT_EQ(*counter, 8);
    }
}

TEST(LivingObject, AHandlerThatIsThereAlreadyKeepsItsPlace) {
    struct Knock {};
    struct Door : LivingObject {
        int knocks = 0;
        void Listen() { on(&Door::Hear); }
        void Hear(const Knock&) { ++knocks; }
    };
    Game game;
    Door door;
    door.Listen();
    door.Listen();
    publish(Knock());
    EXPECT_EQ(door.knocks, 1);
}
