#pragma once
#include <vector>

#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class PetWumbleFactory;
class WorkerFactory;
class WorkerFactoryBase;
class WorkerInstanceBase;

// Gives access to the workers and the pet together.
class Crew : public LivingObject {
public:
    // Returns the workers, followed by the pet, even while the pet is inactive.
    std::vector<WorkerInstanceBase*> Members() const;
    WorkerInstanceBase* TryGetMember(int id, WorkerTypes type) const;
    WorkerFactoryBase& FamilyOf(WorkerTypes type) const;

private:
    Inject<WorkerFactory> _workers;
    Inject<PetWumbleFactory> _pets;
};
