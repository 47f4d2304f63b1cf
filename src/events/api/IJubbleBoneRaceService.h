#pragma once
#include "core/time/DateTime.h"

// The race that lends the player a pet for some time.
class IJubbleBoneRaceService {
public:
    virtual bool BoneRaceActive() const = 0;
    virtual bool PetActive() const = 0;
    virtual bool HasBonesToFind() const = 0;
    virtual DateTime GetPetExpireTime() const = 0;  // returns the present moment when there is no pet
    virtual float GetPetSecondsRemaining() const = 0;
    virtual void SendPetHomeInTime(DateTime now) = 0;  // does nothing if the pet's time lasts beyond `now`

    virtual bool CanShowExtraPopupStates() const = 0;  // whether gates tell how long they let the pet dig
    // Returns the hours that the pet gets when a gate opens. If the pet is away, the level's earlier hours are added.
    virtual int GetCheckpointHours(int checkpointNumber) const = 0;  // the first gate is 1
    virtual int GetEndGateHours() const = 0;

protected:
    ~IJubbleBoneRaceService() = default;
};
