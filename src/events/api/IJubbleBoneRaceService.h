#pragma once
#include "core/time/DateTime.h"

// The race that lends the player a pet for some time.
class IJubbleBoneRaceService {
public:
    virtual DateTime GetPetExpireTime() const = 0;  // now while there is no pet

protected:
    ~IJubbleBoneRaceService() = default;
};
