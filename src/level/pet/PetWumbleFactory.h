#pragma once
#include "level/workers/WorkerFactoryBase.h"

class ActiveCampaign;
class ConfigService;
class PetWumbleInstance;
class WorkerFactory;
struct PetWumbleSettings;

// Creates and owns the pet. There is exactly one in each level of the main campaign, and none in events. The pet is on
// the grid only while it is active; PetWumbleActivation controls that.
class PetWumbleFactory : public WorkerFactoryBase {
public:
    PetWumbleFactory() : PetWumbleFactory(Inject<ConfigService>()) {}
    ~PetWumbleFactory() override { end(); }

    static constexpr GridVector InactivePetWumblePlacementPos{-1, -3};
    const PetWumbleSettings& Settings() const { return *_petSettings; }
    Saved<PetWumbleData> MainPetWumbleData() const;    // Creates the record on first use.
    PetWumbleInstance* MainPetWumbleInstance() const;  // Returns null in event levels, and until the save is loaded.
    bool IsPetWumbleActive() const;

    WorkerTypes WorkerType() const override { return WorkerTypes::PetWumble; }
    GroupType GetGroupType() const override { return GroupType::Workers; }
    int TotalOccupiedBaseSlots() const override { return IsPetWumbleActive(); }
    std::vector<Saved<WorkerData>> GetWorkforce() const override;
    int CurrentSpawnerLevelIndex() const override;  // Returns the pet's level, -1 while it is inactive, or 0 in events.
    float WorkerSleepAnimationIdleInterval() const override;
    double GetWorkerSplashMultiplierAtLevel(int) const override;
    std::vector<IWorker*> GetWorkersApplyingSplashDMGToPosition(const std::vector<GridVector>& cells) const override;

    WorkerInstanceBase* SpawnNewWorker(const Saved<WorkerData>& record) override;
    void RemoveEntireWorkforce() override;  // Sends the pet home.

protected:
    RewardTypes SpawnBoxRewardType() const override { return RewardTypes::PetWumble; }
    Saved<WorkerData> AddNewWorker(int id, int levelIndex) override;
    void RemoveRecord(int) override {}
    std::unique_ptr<WorkerInstanceBase> MakeInstance(const Saved<WorkerData>& record, WorkerModelBase* model) override;
    void RegisterStateData() override;
    void ShowMergePartners(WorkerTypes heldType, int heldId, bool show) override;

private:
    explicit PetWumbleFactory(Inject<ConfigService> config);

    const PetWumbleSettings* _petSettings;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<WorkerFactory> _workerFactory;
};
