#pragma once
#include <map>

#include "core/util/Random.h"
#include "support/driver.h"

// Plays without any idea of the game: it presses what can be pressed, drags, swipes and hits the back key; it
// minimises, closes and kills the game and lets the clock jump. The same seed does the same. It stops the test at the
// first error in the log, negative wallet or lost save, when there is no way back to the level, and when something in
// the level stays out of place.
class Monkey {
public:
    Monkey(Driver& game, uint32_t seed) : _game(game), _random(seed) {}
    void play(int deeds);
    void kill();  // within the next moments, and it comes back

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
    std::map<std::string, int> _presses;  // by path
};
