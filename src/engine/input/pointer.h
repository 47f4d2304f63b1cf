#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/living_object.h"
#include "engine/base/scoped_flag.h"
#include "engine/math/math.h"

// Keys that are reported by name. What the player types arrives as text.
enum class Key { Escape, Enter, Tab, Backspace, Delete, Left, Right, Home, End, SelectAll };
using Keystroke = std::variant<Key, std::string>;  // the text is UTF-8

// The state of the pointer (finger or mouse) and the keyboard in this frame. The input comes from the window, a
// TouchScript, the automatic player or a test. Most other code only reads the state.
class Pointer : public LivingObject {
public:
    Pointer();
    ~Pointer() override { end(); }
    static Pointer& current();

    Vec2 position() const { return _position; }  // screen pixels from the lower left corner
    Vec2 pressedAt() const { return _pressedAt; }
    bool pressed() const { return _pressed; }  // whether a press began in this frame, even if it has already ended
    bool held() const { return _held; }
    bool released() const { return _released; }
    float wheel() const { return _wheel; }                                    // notches; up is positive
    const std::vector<Keystroke>& keystrokes() const { return _keystrokes; }  // held keys repeat, except Escape
    std::string typed() const;                                                // the text of all keystrokes together
    bool shift() const { return _shift; }
    bool isUsed() const { return _pressed || _held || _released || _wheel != 0 || !_keystrokes.empty(); }

    // Taps in quick succession form a series. `tapsAt` returns when the current series began: `since` for taps
    // anywhere, `hereSince` for taps at `place` only. Each value is the current time if a press at `place` would start
    // a new series of that kind.
    struct Taps {
        double since = 0, hereSince = 0;  // in seconds of Game::realTime()
    };
    Taps tapsAt(Vec2 place) const;
    bool hasTappedHere() const { return _tapsHere > 1; }  // whether the latest press continued a series at one place
    double pauseHere() const;                             // the pause, in seconds, that ends a series at one place

    // Marks that an action of the player is being handled, for as long as the returned object exists. A panel that
    // opens meanwhile can check `isActing` to find out whether the player caused it.
    ScopedFlag<bool> act() { return ScopedFlag(_isActing); }
    bool isActing() const { return _isActing; }

    void move(Vec2 to) { _position = to; }
    void press(Vec2 at);
    void pressAgain();  // repeats the most recent press at the same place, even if it has been released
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
