#pragma once
#include "core/time/DateTime.h"

// The race that lends the player a pet for some time.
class IJubbleBoneRaceService {
public:
    virtual bool BoneRaceActive() const = 0;
    virtual bool PetActive() const = 0;
    virtual bool HasBonesToFind() const = 0;
    virtual DateTime GetPetExpireTime() const = 0;  // now while there is no pet
    virtual float GetPetSecondsRemaining() const = 0;
    virtual void SendPetHomeInTime(DateTime now) = 0;  // if its time is over by then

    virtual bool CanShowExtraPopupStates() const = 0;
    // With the pet, that a gate brings: more of them, or all up to there where it wakes the pet. The first gate is 1.
    virtual int GetCheckpointHours(int checkpointNumber) const = 0;
    virtual int GetEndGateHours() const = 0;

protected:
    ~IJubbleBoneRaceService() = default;
};
