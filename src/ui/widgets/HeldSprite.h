#pragma once
#include <string>

struct Sprite;

// A loaded sprite that a widget shows. It is given back once, when another takes its place or the widget goes.
class HeldSprite {
public:
    explicit HeldSprite(const char* widget) : _widget(widget) {}
    HeldSprite(const HeldSprite&) = delete;
    ~HeldSprite() { Release(); }

    // False, and it stays with the one before, when there is no such sprite; the log says so.
    bool Load(const std::string& address);
    void Release();
    explicit operator bool() const { return _sprite; }

private:
    const char* _widget;  // for the log
    const Sprite* _sprite = nullptr;
};
