#include "level/workers/Crew.h"

#include "level/pet/PetWumbleFactory.h"
#include "level/workers/WorkerFactory.h"

std::vector<WorkerInstanceBase*> Crew::Members() const {
    std::vector<WorkerInstanceBase*> members;
    for (const auto type : {WorkerTypes::Normal, WorkerTypes::PetWumble}) {
        const WorkerFactoryBase& family = FamilyOf(type);
        for (int i = 0; i < family.TotalActiveWorkers(); ++i) members.push_back(&family[i]);
    }
    return members;
}

WorkerInstanceBase* Crew::TryGetMember(int id, WorkerTypes type) const { return FamilyOf(type).TryGetWorkerWithId(id); }

WorkerFactoryBase& Crew::FamilyOf(WorkerTypes type) const {
    if (type == WorkerTypes::PetWumble) return *_pets;
    return *_workers;
}
