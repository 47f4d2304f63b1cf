#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/living.h"
#include "engine/math/math.h"

// Keys that write no character. Others come as typed text.
enum class Key { Escape, Enter, Tab, Backspace, Delete, Left, Right, Home, End, SelectAll };

// The finger or mouse and the keyboard, as they are in this frame. The window, a recorded finger or a test tells what
// happens before the frame; everybody else only looks.
class Pointer : public Living {
public:
    Pointer();
    ~Pointer() override { end(); }
    static Pointer& current();
    static constexpr double pause = 0.35;  // seconds; longer than between the taps of a finger in a hurry

    Vec2 position() const { return _position; }  // pixels of the screen, from its lower left corner
    bool pressed() const { return _pressed; }    // in this frame; a quick tap is also released in it
    bool held() const { return _held; }
    bool released() const { return _released; }
    bool isBusy() const;                                    // it holds something, or has just tapped and goes on
    int pressesInPlace() const { return _pressesInPlace; }  // in a row at one place, without a pause of three seconds
    float wheel() const { return _wheel; }                  // notches; up is positive
    const std::string& typed() const { return _typed; }     // UTF-8
    const std::vector<Key>& keys() const { return _keys; }  // in order, repeated ones again
    bool shift() const { return _shift; }
    bool isUsed() const { return _pressed || _held || _released || _wheel != 0 || !_typed.empty() || !_keys.empty(); }

    void move(Vec2 to) { _position = to; }
    void press(Vec2 at);
    void pressAgain();  // where it last came down, also when it has been released since
    void release();
    void turnWheel(float notches) { _wheel += notches; }
    void type(std::string_view text) { _typed += text; }
    void press(Key key) { _keys.push_back(key); }
    void holdShift(bool held) { _shift = held; }

private:
    void forget();

    Vec2 _position;
    Vec2 _pressedAt;
    double _pressedTime = 0;
    int _pressesInPlace = 0;
    bool _pressed = false, _held = false, _released = false, _shift = false;
    float _wheel = 0;
    std::string _typed;
    std::vector<Key> _keys;
};
