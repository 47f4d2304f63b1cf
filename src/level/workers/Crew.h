#pragma once
#include <vector>

#include "core/types/LevelObjectTypes.h"
#include "engine/base/scope.h"

class PetWumbleFactory;
class WorkerFactory;
class WorkerFactoryBase;
class WorkerInstanceBase;

// Everybody who digs, for those who treat the pet like any worker.
class Crew : public Living {
public:
    std::vector<WorkerInstanceBase*> Members() const;  // the pet is the last, also while it rests
    WorkerInstanceBase* TryGetMember(int id, WorkerTypes type) const;
    WorkerFactoryBase& FamilyOf(WorkerTypes type) const;

private:
    Inject<WorkerFactory> _workers;
    Inject<PetWumbleFactory> _pets;
};
