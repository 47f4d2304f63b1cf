#include "engine/input/touch_script.h"

#include <gtest/gtest.h>

#include "engine/base/game.h"
#include "engine/canvas/screen.h"

TEST(TouchScript, IsReplayedAtItsTimes) {
    Game game;
    Screen::current().resize({540, 960});
    Result<TouchScript> script = TouchScript::read("taps.txt",
                                                   "# a comment\n"
                                                   "2 key Escape\n"
                                                   "2 type Truffle Town #1 \r\n"
                                                   "\n"
                                                   "  0.5\ttap 540 1920\n"
                                                   "1 drag 0 0 1080 480\n");
    ASSERT_TRUE(script) << script.error;
    Pointer& pointer = Pointer::current();
    const struct {
        double time;
        bool pressed, held, released;
        Vec2 at;
    } cases[] = {
        {0.4, false, false, false, {0, 0}},     {0.5, true, true, false, {270, 960}},
        {0.55, false, true, false, {270, 960}}, {0.6, false, false, true, {270, 960}},
        {1, true, true, false, {0, 0}},         {1.25, false, true, false, {270, 120}},
        {1.5, false, false, true, {540, 240}},
    };
    for (const auto& c : cases) {
        script->play(c.time + 1e-6);
        EXPECT_EQ(pointer.pressed(), c.pressed) << c.time;
        EXPECT_EQ(pointer.held(), c.held) << c.time;
        EXPECT_EQ(pointer.released(), c.released) << c.time;
        EXPECT_NEAR(pointer.position().x, c.at.x, 0.1) << c.time;
        EXPECT_NEAR(pointer.position().y, c.at.y, 0.1) << c.time;
        game.frame(0);
    }
    script->play(2);
    EXPECT_EQ(pointer.keystrokes(), (std::vector<Keystroke>{Key::Escape, "Truffle Town #1"}));
}

TEST(TouchScript, MistakesAreNamed) {
    const struct {
        const char *line, *error;
    } cases[] = {
        {"tap 1 2", "expected a time in seconds"},
        {"-1 tap 1 2", "expected a time in seconds"},
        {"1 tip 1 2", "there is no action 'tip'; did you mean 'tap'?"},
        {"1 tap 1", "expected two numbers after 'tap'"},
        {"1 move 1 inf", "expected two numbers after 'move'"},
        {"1 drag 1 2 3", "expected four numbers after 'drag'"},
        {"1 release 3", "expected nothing after this, not '3'"},
        {"1 key F13", "expected Escape, Enter, Tab, Backspace, Delete, Left, Right, Home or End"},
        {"1 type", "expected a text after 'type'"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TouchScript::read("taps.txt", std::string("1 release\n") + c.line).error,
                  std::string("taps.txt:2: ") + c.error);
    }
}
