#include "engine/input/pointer.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/game.h"
#include "support/log_recorder.h"

struct Clumsy : LivingObject {
    int touches = 0;
    Clumsy() { on(Game::current().phase(Phase::Input), &Clumsy::look); }
    ~Clumsy() override { end(); }
    void look() {
        if (!Pointer::current().pressed()) return;
        ++touches;
        throw Error("slipped");
    }
};

TEST(Pointer, ATouchThatFailsIsNotRepeated) {
    Game game;
    Clumsy first, second;
    const LogRecorder log;
    Pointer::current().press({1, 2});
    for (int i = 0; i < 3; ++i) game.frame(0.02);
    EXPECT_EQ(first.touches, 1);
    EXPECT_EQ(second.touches, 1) << "the others still have their turn";
    EXPECT_EQ(log.text(), "slipped\nslipped\n");
}

TEST(Pointer, IsReleasedAlsoWhenItIsToldSoTwiceInAFrame) {
    Game game;
    Pointer& pointer = Pointer::current();
    pointer.press({1, 2});
    game.frame(0.02);
    pointer.release();
    pointer.release();
    EXPECT_TRUE(pointer.released());
}
