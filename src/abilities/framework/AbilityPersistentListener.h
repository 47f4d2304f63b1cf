#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityHolder.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Looks after what an ability leaves in the level, for all Wumbles that have the ability. An ability can name the class
// of its listener. The listener is made after all services of the level and before the save is handed out. All
// listeners derive from TypedAbilityPersistentListener.
class AbilityPersistentListener : public LivingObject {
public:
    AbilityPersistentListener();
    virtual void AssignAbilityData(const BaseAbility& ability) = 0;  // throws when the ability is of another kind

protected:
    // Called when the save is loaded, and whenever Wumbles with abilities were activated or deactivated.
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
    // The save records of the ability, one for each Wumble that has had it in this level, by GetAbilityInstanceId.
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
