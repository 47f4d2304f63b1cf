#pragma once
#include <map>

#include "core/util/Random.h"
#include "support/driver.h"

// A monkey test: performs random actions, such as taps, drags and the back key. It also minimises, closes and kills the
// game, and changes the clock. The same seed repeats the same actions. The test fails if an error is logged, a currency
// becomes negative, a save is lost, the level cannot be reached any more, or something in the level stays in a wrong
// state.
class Monkey {
public:
    Monkey(Driver& game, uint32_t seed) : _game(game), _random(seed) {}
    void play(int deeds);
    void kill();  // kills the game in the middle of an action, and restarts it

private:
    void doSomething();
    void check();
    void checkTheLevel();

    void press();
    void tapAnywhere();
    void dragWorker();
    void swipe();
    void type();
    void back() { _game.back(); }
    void wait() { _game.wait(_random.Range(0.1f, 3.f)); }
    void findMoney();
    void pause() { _game.pause(someTime()); }
    void restart();
    void comeBack();

    Vec2 somewhere();
    TimeSpan someTime();

    Driver& _game;
    Random _random;
    std::map<std::string, int> _presses;  // how often each control was pressed, by path
};
