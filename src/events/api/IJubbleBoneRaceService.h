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

    virtual bool CanShowExtraPopupStates() const = 0;  // whether gates tell how long they let the pet dig
    // The hours that this gate gives the pet. A gate that wakes the pet also gives those of the gates before it.
    virtual int GetCheckpointHours(int checkpointNumber) const = 0;  // the first is 1
    virtual int GetEndGateHours() const = 0;

protected:
    ~IJubbleBoneRaceService() = default;
};
