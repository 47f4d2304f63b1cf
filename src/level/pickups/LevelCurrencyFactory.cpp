#include "level/pickups/LevelCurrencyFactory.h"

#include "core/config/ConfigService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "engine/base/log.h"
#include "level/layout/LevelKit.h"
#include "level/pickups/PickupSettings.h"

LevelCurrencyFactory::LevelCurrencyFactory()
    : _settings(_configService->NeedDynamicConfig<LevelCurrencySettings>()),
      _globalSettings(_configService->GetGlobalConfig<GlobalLevelCurrencySettings>()) {
    on([this](const GetSaveDataEvent& sections) { _levelCurrencyData = sections.GetSaveData<LevelCurrencyData>(); });
    on([this](const SaveDataLoadedEvent&) {
        for (const auto& record : Data().LevelCurrencyDataList) CreateLevelCurrencyInstance(record);
    });
    PreSpawn(_globalSettings.LevelCollectableCurrencyModelPrefab);
    for (const LevelCurrencyVisuals& visuals : _settings.AllLevelCurrencyVisuals)
        PreSpawn(visuals.CollectableCurrencyTypesVisual);
}

void LevelCurrencyFactory::CreateLevelCurrencyInstance(const Saved<SpawnedLevelCurrencyData>& record) {
    if (record->Locked) return;
    const LevelCurrencyInstance& pickup = Place(record, _globalSettings.LevelCollectableCurrencyModelPrefab,
                                                *_levelKit->GoldContainer, WorldSpaceTouchableTypes::LevelCurrency);
    if (pickup.Model) pickup.Model->ShowAmount(record->Amount);
}

void LevelCurrencyFactory::RemoveLevelCurrencyInstance(int id) {
    Data().RemoveBox(id);
    TakeAway(id);
}

bool LevelCurrencyFactory::HasRemainingPremiumRewards() const {
    return First([](const LevelCurrencyInstance& pickup) { return pickup.IsPremium(); });
}

std::string LevelCurrencyFactory::VisualOf(const LevelCurrencyInstance& pickup) const {
    for (const LevelCurrencyVisuals& visuals : _settings.AllLevelCurrencyVisuals) {
        if (visuals.CurrencyTypes == pickup.CurrencyType()) return visuals.CollectableCurrencyTypesVisual.Address;
    }
    logError(
        "[LevelCurrencyFactory] Attempted to find visuals for level currency instance ID# {} ({}) but was unable to "
        "find visuals for '{}'",
        pickup.Id(), pickup.Pos().ToString(), enumName(pickup.CurrencyType()));
    return "";
}
