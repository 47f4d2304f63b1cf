#pragma once

// Tells which level a newly bought worker has, counted from 0.
class IBoughtWorkerLevel {
public:
    virtual int CurrentSpawnerLevelIndex() const = 0;

protected:
    ~IBoughtWorkerLevel() = default;
};
