#pragma once
#include "level/markers/MovableMarkerSettingsBase.h"
#include "level/workers/WorkerFactoryBase.h"

// The pet, a family of one. There is none yet.
class PetWumbleFactory : public WorkerFactoryBase {
public:
    PetWumbleFactory() : WorkerFactoryBase(nullptr, _noSettings, nullptr) {}
    ~PetWumbleFactory() override { end(); }

    bool IsPetWumbleActive() const { return false; }

    WorkerTypes WorkerType() const override { return WorkerTypes::PetWumble; }
    GroupType GetGroupType() const override { return GroupType::Workers; }
    int TotalOccupiedBaseSlots() const override { return 0; }
    std::vector<Saved<WorkerData>> GetWorkforce() const override { return {}; }
    float WorkerSleepAnimationIdleInterval() const override { return 60; }

protected:
    RewardTypes SpawnBoxRewardType() const override { return RewardTypes::PetWumble; }
    Saved<WorkerData> AddNewWorker(int, int) override { return {}; }
    void RemoveRecord(int) override {}
    std::unique_ptr<WorkerInstanceBase> MakeInstance(const Saved<WorkerData>&, WorkerModelBase*) override { return {}; }

private:
    MovableMarkerSettingsBase _noSettings;
};
