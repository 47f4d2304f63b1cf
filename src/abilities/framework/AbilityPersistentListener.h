#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityHolder.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Keeps up what an ability has left in the level, for all of its holders. There is one for each asset that names it,
// made after all services of the level and before the save is handed out. Kinds derive from the typed one below.
class AbilityPersistentListener : public Living {
public:
    AbilityPersistentListener();
    virtual void AssignAbilityData(const BaseAbility& ability) = 0;  // throws when it is of another kind

protected:
    // When the save is loaded, and whenever holders have come or gone.
    virtual void UpdateAbilitySaveData() = 0;
    static void ReportWrongRecord(const AbilityLevelData* record, const BaseAbility& ability, const char* expected);

    Saved<AbilityMapDataContainer> _abilityDataContainer;
};

template <class TAbility, class TLevelData>
class TypedAbilityPersistentListener : public AbilityPersistentListener {
public:
    void AssignAbilityData(const BaseAbility& ability) final { _abilityData = &dynamic_cast<const TAbility&>(ability); }

protected:
    virtual void OnAbilitySaveDataUpdate() {}

    const TAbility* _abilityData = nullptr;
    // By instance: the record of each holder who has had the ability in this level, active or not.
    std::map<int64_t, Saved<TLevelData>> _abilitySaveData;

private:
    void UpdateAbilitySaveData() final {
        _abilitySaveData.clear();
        for (const auto& [instanceId, record] : _abilityDataContainer->AbilitySaveData) {
            if (AbilityOfInstance(instanceId) != _abilityData->Id) continue;
            if (Saved<TLevelData> own = record.template as<TLevelData>())
                _abilitySaveData[instanceId] = own;
            else
                ReportWrongRecord(record.get(), *_abilityData, typeName<TLevelData>());
        }
        OnAbilitySaveDataUpdate();
    }
};
