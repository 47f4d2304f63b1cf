#pragma once

// Shows the progress popup while this object is alive. During that time, switching to another program, such as a
// browser, does not count as leaving the game.
class [[nodiscard]] ScopedProgressPopup {
public:
    ScopedProgressPopup();
    ~ScopedProgressPopup();
    ScopedProgressPopup(const ScopedProgressPopup&) = delete;

private:
    bool _wasBlocked;
};
