#pragma once
#include <cstdint>

// Tells the level simulator how much time it can skip until the next decision point, such as an obstacle breaking.
// Implementations are registered as Many<IDecisionPointTimeProvider>; the simulator uses the shortest time.
class IDecisionPointTimeProvider {
public:
    virtual int64_t GetTicksUntilNextDecisionPoint() const = 0;

protected:
    ~IDecisionPointTimeProvider() = default;
};
