#pragma once
#include "level/workers/WorkerFactoryBase.h"

class ConfigService;

// Creates and owns the ordinary workers (all except the pet).
class WorkerFactory : public WorkerFactoryBase {
public:
    WorkerFactory() : WorkerFactory(Inject<ConfigService>()) {}
    ~WorkerFactory() override { end(); }

    WorkerTypes WorkerType() const override { return WorkerTypes::Normal; }
    GroupType GetGroupType() const override { return GroupType::Workers; }
    int TotalOccupiedBaseSlots() const override;
    std::vector<Saved<WorkerData>> GetWorkforce() const override;
    float WorkerSleepAnimationIdleInterval() const override;

protected:
    RewardTypes SpawnBoxRewardType() const override { return RewardTypes::Worker; }
    Saved<WorkerData> AddNewWorker(int id, int levelIndex) override {
        return _workforceData->AddWorker(id, levelIndex);
    }
    void RemoveRecord(int id) override;
    std::unique_ptr<WorkerInstanceBase> MakeInstance(const Saved<WorkerData>& record, WorkerModelBase* model) override;

private:
    explicit WorkerFactory(Inject<ConfigService> config);
};
