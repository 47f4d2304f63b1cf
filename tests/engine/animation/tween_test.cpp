#include "engine/animation/tween.h"

#include <gtest/gtest.h>

#include "engine/base/living_object.h"

struct Dancer : LivingObject {
    ~Dancer() override { end(); }
    float place = -1;
    std::string story;
    void say(char word) { story += word; }
    void onEnd() { say('!'); }
    Callback<> ended() { return callback(&Dancer::onEnd); }
    Motion move(Timing timing) {
        return tween(*this, timing, 0.f, 10.f, [this](float to) { place = to; });
    }
};

TEST(Ease, EndsAndShapes) {
    for (int i = 0; i <= int(Ease::InOutBounce); ++i) {
        SCOPED_TRACE(enumName(Ease(i)));
        EXPECT_NEAR(ease(Ease(i), 0), 0, 1e-3);
        EXPECT_NEAR(ease(Ease(i), 1), 1, 1e-3);
        if (i >= 4 && (i - 4) % 3 == 0) EXPECT_NEAR(ease(Ease(i), 0.5f), 0.5, 1e-3);
    }
    EXPECT_EQ(int(Ease::OutBack), 27);
    EXPECT_EQ(int(Ease::InOutBounce), 31);
    EXPECT_FLOAT_EQ(ease(Ease::InCubic, 0.5f), 0.125f);
    EXPECT_FLOAT_EQ(ease(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_GT(ease(Ease::OutBack, 0.6f), 1.05f);
    EXPECT_FLOAT_EQ(ease(Ease::OutBounce, 1 / 2.75f), 1);
}

TEST(Tween, RunsOnTheClockOfTheGame) {
    struct Case {
        const char* name;
        Timing timing;
        double seconds;
        float place;
        bool running;
    };
    const Case cases[] = {
        {"half way", {2, Ease::Linear}, 1, 5, true},
        {"over", {2, Ease::InExpo}, 2, 10, false},
        {"waiting", {2, Ease::Linear, 1.5}, 1, -1, true},
        {"after its delay", {2, Ease::Linear, 0.5}, 1, 2.5, true},
        {"no time at all", {0}, 0.1, 10, false},
        {"no time, but many rounds", {0, Ease::Linear, 0, 2'000'000'000, true}, 0.1, 0, false},
        {"second round", {1, Ease::Linear, 0, 3}, 1.25, 2.5, true},
        {"on the way back", {1, Ease::Linear, 0, 2, true}, 1.25, 7.5, true},
        {"back again", {1, Ease::Linear, 0, 2, true}, 2.5, 0, false},
        {"without end", {1, Ease::Linear, 0, 0}, 7.5, 5, true},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        Game game;
        Dancer dancer;
        const Motion motion = dancer.move(test.timing);
        game.frame(test.seconds);
        EXPECT_NEAR(dancer.place, test.place, 1e-4);
        EXPECT_EQ(motion.running(), test.running);
    }
}

TEST(Tween, StopsWithoutItsEndAndWithItsOwner) {
    Game game;
    Dancer stopped;
    Motion motion = stopped.move({1}).then(stopped.ended());
    auto gone = std::make_unique<Dancer>();
    const Motion orphan = gone->move({1});
    game.frame(0.5);
    const float place = stopped.place;
    motion.stop();
    gone.reset();
    EXPECT_FALSE(motion.running());
    game.frame(0.3);
    EXPECT_EQ(stopped.place, place);
    game.frame(1);
    EXPECT_EQ(stopped.story, "");
    EXPECT_FALSE(orphan.running());

    motion = stopped.move({1}).then(stopped.ended());
    game.frame(1);
    EXPECT_EQ(stopped.story, "!");
}

TEST(Tween, ASequenceKeepsItsOrderInAnyFrame) {
    for (const double frame : {0.01, 0.3, 10.0}) {
        SCOPED_TRACE(frame);
        Game game;
        Dancer dancer;
        const auto word = [&](char letter) { return [&dancer, letter] { dancer.say(letter); }; };
        MotionSequence sequence(dancer, 2);
        sequence.add(dancer.move({0.5}).then(word('b'))).with(dancer.move({0.2}).then(word('a')));
        sequence.pause(0.5).call(word('d')).callAt(0.7, word('c'));
        sequence.then(dancer.ended());
        EXPECT_DOUBLE_EQ(sequence.length(), 1);
        for (double time = 0; time < 2.5; time += frame) game.frame(frame);
        EXPECT_EQ(dancer.story, frame == 10 ? "bacdbacd!" : "abcdabcd!")
            << "ends within one frame come as they were added";
    }
}

TEST(Tween, MayBeginAgainFromItsOwnEnd) {
    Game game;
    Dancer dancer;
    MotionSequence sequence(dancer);
    sequence.add(dancer.move({1, Ease::Linear}));
    sequence.then([&] {
        dancer.say('x');
        if (dancer.story.size() < 3) sequence.restart();
    });
    for (int i = 0; i < 10; ++i) game.frame(0.5);
    EXPECT_EQ(dancer.story, "xxx");
    EXPECT_FALSE(sequence.running());
}
