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

// Owns the currency on the ground.
class LevelCurrencyFactory : public PickupFactory<LevelCurrencyInstance> {
public:
    LevelCurrencyFactory();

    LevelCurrencyData& Data() const { return *_levelCurrencyData; }
    // Does nothing for a locked record.
    void CreateLevelCurrencyInstance(const Saved<SpawnedLevelCurrencyData>& record);
    void RemoveLevelCurrencyInstance(int id);  // Also removes the currency from the save.

    int TotalLevelCurrenciesCount() const { return int(Instances().size()); }
    bool HasRemainingPremiumRewards() const;  // Returns whether any currency other than gold is left.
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
