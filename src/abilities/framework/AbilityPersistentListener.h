#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityHolder.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Manages an ability's lasting effects in the level, such as a fire, for all Wumbles with the ability. The ability's
// asset names the listener class, which derives from TypedAbilityPersistentListener. Listeners are created after all
// services of the level, and before the save is passed to them.
class AbilityPersistentListener : public LivingObject {
public:
    AbilityPersistentListener();
    virtual void AssignAbilityData(const BaseAbility& ability) = 0;  // throws if the ability has the wrong class

protected:
    // Called when the save is loaded, and whenever the active abilities change.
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
    // The ability's save records, keyed by GetAbilityInstanceId. There is one for each Wumble that has had the ability
    // in this level.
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
