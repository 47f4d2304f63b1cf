#pragma once
#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerControllerBase.h"

// Controls the pet while it is on the grid.
class PetWumbleController : public WorkerControllerBase {
public:
    PetWumbleController() : WorkerControllerBase(*Inject<PetWumbleFactory>()) {}
    ~PetWumbleController() override { end(); }
};
