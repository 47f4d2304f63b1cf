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

// Keeps the treat boxes that stand on the ground. When the player taps a box, or puts a marker on it, the box
// disappears and a popup grants its content.
class LevelTreatBoxFactory : public PickupFactory<LevelTreatBoxInstance> {
public:
    LevelTreatBoxFactory();

    void CreateNewLevelTreatBoxInstance(ObstacleRewardTypes kind, GridVector cell);
    void CreateLevelInstance(const Saved<SpawnedLevelTreatBoxData>& record);
    void RemoveLevelTreatBoxInstance(int id);  // Removes the box from the save too.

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
