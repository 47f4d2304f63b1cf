#pragma once
#include <cstdint>

// Tells the level simulator how long it can skip ahead before something happens. Services that know this are registered
// with Many<IDecisionPointTimeProvider>; the shortest time counts.
class IDecisionPointTimeProvider {
public:
    virtual int64_t GetTicksUntilNextDecisionPoint() const = 0;

protected:
    ~IDecisionPointTimeProvider() = default;
};
