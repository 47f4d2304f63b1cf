#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/living_object.h"
#include "engine/base/scoped_flag.h"
#include "engine/math/math.h"

// The keys that the game hears of by name. What the player writes arrives as text.
enum class Key { Escape, Enter, Tab, Backspace, Delete, Left, Right, Home, End, SelectAll };
using Keystroke = std::variant<Key, std::string>;  // the text is UTF-8

// The finger or mouse and the keyboard, as they are in this frame. The window reports what the player does; a recorded
// finger, the automatic player or a test may report it instead. Most other code only reads the state.
class Pointer : public LivingObject {
public:
    Pointer();
    ~Pointer() override { end(); }
    static Pointer& current();

    Vec2 position() const { return _position; }  // pixels of the screen, from its lower left corner
    Vec2 pressedAt() const { return _pressedAt; }
    bool pressed() const { return _pressed; }  // whether a press came in this frame, even if it has ended already
    bool held() const { return _held; }
    bool released() const { return _released; }
    float wheel() const { return _wheel; }                                    // notches; up is positive
    const std::vector<Keystroke>& keystrokes() const { return _keystrokes; }  // in order; held keys repeat, not Escape
    std::string typed() const;                                                // the text of all keystrokes together
    bool shift() const { return _shift; }
    bool isUsed() const { return _pressed || _held || _released || _wheel != 0 || !_keystrokes.empty(); }

    // Taps without a pause between them form a series. `tapsAt` returns the beginning of the series that a press at
    // `place` would now belong to: `since` is for taps at any place, `hereSince` only for taps at this place.
    struct Taps {
        double since = 0, hereSince = 0;  // real time
    };
    Taps tapsAt(Vec2 place) const;
    bool hasTappedHere() const { return _tapsHere > 1; }  // whether the latest press follows others at its place
    double pauseHere() const;                             // seconds without a tap that end the series at one place

    // Call this before telling others of an action of the player, and keep the result until they know. So a panel that
    // opens meanwhile can ask `isActing`.
    ScopedFlag<bool> act() { return ScopedFlag(_isActing); }
    bool isActing() const { return _isActing; }

    void move(Vec2 to) { _position = to; }
    void press(Vec2 at);
    void pressAgain();  // presses at the place of the last press, even if that has been released
    void release();
    void turnWheel(float notches) { _wheel += notches; }
    void type(std::string_view text) { _keystrokes.emplace_back(std::string(text)); }
    void press(Key key) { _keystrokes.emplace_back(key); }
    void holdShift(bool held) { _shift = held; }

private:
    static constexpr double longestPause = 3;
    void forget();

    Vec2 _position;
    Vec2 _pressedAt;
    Taps _taps;
    int _tapsHere = 0;
    double _lastUsed = -longestPause;
    bool _pressed = false, _held = false, _released = false, _isActing = false, _shift = false;
    float _wheel = 0;
    std::vector<Keystroke> _keystrokes;
};
