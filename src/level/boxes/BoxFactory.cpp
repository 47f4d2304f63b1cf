#include "level/boxes/BoxFactory.h"

#include "level/api/BoxMessages.h"

BoxFactory::BoxFactory() { on(&BoxFactory::OpenAtOnce); }

void BoxFactory::OpenAtOnce(const SpawnBoxEvent& box) {
    if (box.RewardType != RewardTypes::Worker && box.RewardType != RewardTypes::PetWumble) return;
    const bool isPet = box.RewardType == RewardTypes::PetWumble;
    publish(ReleaseWorkerEvent{box.RewardId, isPet ? WorkerTypes::PetWumble : WorkerTypes::Normal, box.RewardBoxType});
}
