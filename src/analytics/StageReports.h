#pragma once
#include <string>

#include "engine/base/living.h"

// Tell the makers' partners how far players get. Nobody is told yet.
class FireBaseEvents : public Living {
public:
    void FireFirebaseEvent(const std::string& /*eventId*/) {}
};
class AdjustEvents : public Living {
public:
    void AdjustStageCompletedEvent(int /*stage*/) {}
};
