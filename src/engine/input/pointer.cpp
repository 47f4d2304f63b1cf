#include "engine/input/pointer.h"

#include "engine/base/game.h"
#include "engine/base/one_per_game.h"

static constexpr float placeSize = 50;      // pixels within which taps count as being at the same place
static constexpr double shortPause = 0.35;  // seconds; a longer pause ends a series of taps at different places
static constexpr double pauseAtOnePlace = 1;
static constexpr int habit = 4;  // number of taps at one place after which `longestPause` applies

Pointer::Pointer() { on(Game::current().phase(Phase::End), &Pointer::forget); }

Pointer& Pointer::current() { return onePerGame<Pointer>(); }

double Pointer::pauseHere() const { return _tapsHere < habit ? pauseAtOnePlace : longestPause; }

Pointer::Taps Pointer::tapsAt(Vec2 place) const {
    const double now = Game::current().realTime(), rest = _held ? 0 : now - _lastUsed;
    const bool isHere = length(place - _pressedAt) < placeSize && rest < pauseHere();
    return {isHere || rest < shortPause ? _taps.since : now, isHere ? _taps.hereSince : now};
}

std::string Pointer::typed() const {
    std::string all;
    for (const Keystroke& stroke : _keystrokes)
        if (const auto* text = std::get_if<std::string>(&stroke)) all += *text;
    return all;
}

void Pointer::press(Vec2 at) {
    const Taps taps = tapsAt(at);
    _tapsHere = taps.hereSince == _taps.hereSince ? _tapsHere + 1 : 1;
    _taps = taps;
    _lastUsed = Game::current().realTime();
    _position = _pressedAt = at;
    _pressed = _held = true;
}

void Pointer::pressAgain() {
    _position = _pressedAt;
    _pressed = true;
    _released = !_held;
}

void Pointer::release() {
    _released |= _held;
    if (_held) _lastUsed = Game::current().realTime();
    _held = false;
}

void Pointer::forget() {
    _pressed = _released = false;
    _wheel = 0;
    _keystrokes.clear();
}
