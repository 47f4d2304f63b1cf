#pragma once
#include "core/time/DateTime.h"

// The bone race, in which a pet digs for the player for a limited time.
class IJubbleBoneRaceService {
public:
    virtual bool BoneRaceActive() const = 0;
    virtual bool PetActive() const = 0;
    virtual bool HasBonesToFind() const = 0;
    virtual DateTime GetPetExpireTime() const = 0;  // returns the current time if there is no pet
    virtual float GetPetSecondsRemaining() const = 0;
    virtual void SendPetHomeInTime(DateTime now) = 0;  // sends the pet home if its time is up at `now`

    virtual bool CanShowExtraPopupStates() const = 0;  // whether gate popups also show how many hours the pet gets
    // Returns how many hours the pet gets when this gate opens. If the pet is away, this includes the hours for the
    // earlier parts of the level.
    virtual int GetCheckpointHours(int checkpointNumber) const = 0;  // gates are numbered from 1
    virtual int GetEndGateHours() const = 0;

protected:
    ~IJubbleBoneRaceService() = default;
};
