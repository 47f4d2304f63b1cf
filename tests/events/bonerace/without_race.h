#pragma once
#include "engine/base/living_object.h"
#include "events/api/IJubbleBoneRaceService.h"

// A stub for tests that do not need the bone race or the pet.
struct NoBoneRace : LivingObject, IJubbleBoneRaceService {
    bool BoneRaceActive() const override { return false; }
    bool PetActive() const override { return false; }
    bool HasBonesToFind() const override { return false; }
    DateTime GetPetExpireTime() const override { return {}; }
    float GetPetSecondsRemaining() const override { return 0; }
    void SendPetHomeInTime(DateTime) override {}
    bool CanShowExtraPopupStates() const override { return false; }
    int GetCheckpointHours(int) const override { return 0; }
    int GetEndGateHours() const override { return 0; }
};
