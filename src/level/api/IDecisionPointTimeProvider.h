#pragma once
#include <cstdint>

// Tells the level simulator how long nothing of interest will happen. Registered as Many of them.
class IDecisionPointTimeProvider {
public:
    virtual int64_t GetTicksUntilNextDecisionPoint() const = 0;

protected:
    ~IDecisionPointTimeProvider() = default;
};
