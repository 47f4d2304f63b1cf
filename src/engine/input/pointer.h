#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/living.h"
#include "engine/base/marking.h"
#include "engine/math/math.h"

// Keys that write no character. Others come as typed text.
enum class Key { Escape, Enter, Tab, Backspace, Delete, Left, Right, Home, End, SelectAll };
using Keystroke = std::variant<Key, std::string>;  // the text is UTF-8

// The finger or mouse and the keyboard, as they are in this frame. The window, a recorded finger or a test tells what
// happens before the frame; everybody else only looks.
class Pointer : public Living {
public:
    Pointer();
    ~Pointer() override { end(); }
    static Pointer& current();

    Vec2 position() const { return _position; }  // pixels of the screen, from its lower left corner
    Vec2 pressedAt() const { return _pressedAt; }
    bool pressed() const { return _pressed; }  // in this frame; a quick tap is also released in it
    bool held() const { return _held; }
    bool released() const { return _released; }
    float wheel() const { return _wheel; }                                    // notches; up is positive
    const std::vector<Keystroke>& keystrokes() const { return _keystrokes; }  // in order, repeated ones again
    std::string typed() const;                                                // their text alone
    bool shift() const { return _shift; }
    bool isUsed() const { return _pressed || _held || _released || _wheel != 0 || !_keystrokes.empty(); }

    // Taps without a pause between them belong together. `tapsAt` tells when those began to which a press at some place
    // would belong now: anywhere, and at this very place.
    struct Taps {
        double since = 0, hereSince = 0;  // real time
    };
    Taps tapsAt(Vec2 place) const;
    bool hasTappedHere() const { return _tapsHere > 1; }  // before the latest press, at its place
    double pauseHere() const;  // seconds without a tap after which those at its place are over

    // Kept while somebody is told what the finger does: what opens meanwhile was asked for by the player.
    Marking<bool> act() { return Marking(_isActing); }
    bool isActing() const { return _isActing; }

    void move(Vec2 to) { _position = to; }
    void press(Vec2 at);
    void pressAgain();  // where it last came down, also when it has been released since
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
