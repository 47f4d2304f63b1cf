#pragma once
#include "core/save/data/PickupData.h"
#include "level/pickups/PickupFactory.h"

class AllChestSettings;
class ConfigService;
class LevelKit;

struct LevelChestInstance : PickupInstance<SpawnedLevelChestData> {
    ChestTypes ChestType() const { return StateData->ChestType; }
};

// Owns the chests on the ground.
class LevelChestFactory : public PickupFactory<LevelChestInstance> {
public:
    LevelChestFactory();

    LevelChestData& LevelChestsData() const { return *_levelChestData; }
    void CreateLevelChestInstance(const Saved<SpawnedLevelChestData>& record);
    void RemoveLevelChestInstance(int chestId);  // Also removes the chest from the save.

    bool HasRemainingPremiumRewards() const { return !Instances().empty(); }
    LevelChestInstance* FirstOfTypes(const std::vector<ChestTypes>& types) const;
    bool AnyChestOfTypesExists(const std::vector<ChestTypes>& types) const { return FirstOfTypes(types); }
    GroupType GetGroupType() const override { return GroupType::LevelChests; }

private:
    std::string VisualOf(const LevelChestInstance& chest) const override;
    void OnTapped(int id, Vec3 position) override { publish(LevelChestTappedEvent{id, position}); }

    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    const AllChestSettings& _allChestSettings;
    Saved<LevelChestData> _levelChestData;
};
