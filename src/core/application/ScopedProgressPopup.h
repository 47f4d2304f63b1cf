#pragma once

// Covers the game with the progress popup for as long as this object is kept. Meanwhile, another program's page in
// front of the game, such as a browser's, does not count as leaving the game.
class [[nodiscard]] ScopedProgressPopup {
public:
    ScopedProgressPopup();
    ~ScopedProgressPopup();
    ScopedProgressPopup(const ScopedProgressPopup&) = delete;

private:
    bool _wasBlocked;
};
