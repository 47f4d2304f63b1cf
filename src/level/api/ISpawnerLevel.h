#pragma once

// Tells which level a newly bought worker has, counted from 0.
class ISpawnerLevel {
public:
    virtual int CurrentSpawnerLevelIndex() const = 0;

protected:
    ~ISpawnerLevel() = default;
};
