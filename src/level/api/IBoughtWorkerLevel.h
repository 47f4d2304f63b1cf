#pragma once

// Provides the level of newly bought workers, counted from 0.
class IBoughtWorkerLevel {
public:
    virtual int CurrentSpawnerLevelIndex() const = 0;

protected:
    ~IBoughtWorkerLevel() = default;
};
