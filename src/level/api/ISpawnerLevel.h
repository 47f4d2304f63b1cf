#pragma once

// The level that bought workers have at the moment, from 0.
class ISpawnerLevel {
public:
    virtual int CurrentSpawnerLevelIndex() const = 0;

protected:
    ~ISpawnerLevel() = default;
};
