#pragma once

// While it is kept the progress popup covers the game, and another program's page over it does not count as leaving it.
class [[nodiscard]] ProgressCover {
public:
    ProgressCover();
    ~ProgressCover();
    ProgressCover(const ProgressCover&) = delete;

private:
    bool _wasBlocked;
};
