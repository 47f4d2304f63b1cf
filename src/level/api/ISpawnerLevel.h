#pragma once

// Tells the level that bought workers have at the moment, counted from 0.
class ISpawnerLevel {
public:
    virtual int CurrentSpawnerLevelIndex() const = 0;

protected:
    ~ISpawnerLevel() = default;
};
