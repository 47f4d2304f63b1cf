#pragma once
#include "core/save/data/PickupData.h"
#include "level/pickups/LevelCurrencyModel.h"
#include "level/pickups/PickupFactory.h"

class ConfigService;
class LevelKit;
struct GlobalLevelCurrencySettings;
struct LevelCurrencySettings;

struct LevelCurrencyInstance : PickupInstance<SpawnedLevelCurrencyData, LevelCurrencyModel> {
    CurrencyTypes CurrencyType() const { return StateData->CurrencyType; }
    double Amount() const { return StateData->Amount; }
    bool IsPremium() const { return CurrencyType() != CurrencyTypes::Gold; }
};

// Keeps the currency that lies on the ground.
class LevelCurrencyFactory : public PickupFactory<LevelCurrencyInstance> {
public:
    LevelCurrencyFactory();

    LevelCurrencyData& Data() const { return *_levelCurrencyData; }
    // Does nothing for a locked record.
    void CreateLevelCurrencyInstance(const Saved<SpawnedLevelCurrencyData>& record);
    void RemoveLevelCurrencyInstance(int id);  // Removes the currency from the save too.

    int TotalLevelCurrenciesCount() const { return int(Instances().size()); }
    bool HasRemainingPremiumRewards() const;  // Tells whether anything but gold is left.
    GroupType GetGroupType() const override { return GroupType::LevelCurrency; }

private:
    std::string VisualOf(const LevelCurrencyInstance& pickup) const override;
    void OnTapped(int id, Vec3 position) override { publish(LevelCurrencyClaimedEvent{id, position}); }

    Inject<ConfigService> _configService;
    Inject<LevelKit> _levelKit;
    const LevelCurrencySettings& _settings;
    const GlobalLevelCurrencySettings& _globalSettings;
    Saved<LevelCurrencyData> _levelCurrencyData;
};
