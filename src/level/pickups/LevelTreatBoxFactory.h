#pragma once
#include "core/save/data/PickupData.h"
#include "level/pickups/PickupFactory.h"

class ConfigService;
class LevelKit;
struct GlobalTreatBoxSettings;
struct LevelTreatBoxSettings;

struct LevelTreatBoxInstance : PickupInstance<SpawnedLevelTreatBoxData> {
    ObstacleRewardTypes StatType() const { return StateData->ObstacleRewardTypes; }
};

// Owns the treat boxes on the ground. When the player taps a box or drops a marker (such as a worker) on it, a popup
// grants its contents, and the box is removed.
class LevelTreatBoxFactory : public PickupFactory<LevelTreatBoxInstance> {
public:
    LevelTreatBoxFactory();

    void CreateNewLevelTreatBoxInstance(ObstacleRewardTypes kind, GridVector cell);
    void CreateLevelInstance(const Saved<SpawnedLevelTreatBoxData>& record);
    void RemoveLevelTreatBoxInstance(int id);  // Also removes the box from the save.

    Saved<SpawnedLevelTreatBoxData> TryGetLevelTreatBoxDataById(int id) const;
    GroupType GetGroupType() const override { return GroupType::LevelTreatBoxes; }

private:
    void RegisterStateData();
    void OnLevelTreatBoxReleased(int id, Vec3 worldPosition);
    std::string VisualOf(const LevelTreatBoxInstance& box) const override;
    void OnTapped(int id, Vec3 position) override { publish(LevelTreatBoxTappedEvent{id, position}); }

    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    const LevelTreatBoxSettings& _levelTreatBoxSettings;
    const GlobalTreatBoxSettings& _globalTreatBoxSettings;
    Saved<LevelTreatBoxData> _levelTreatBoxData;
};
