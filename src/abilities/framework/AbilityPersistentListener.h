#pragma once
#include "abilities/api/BaseAbility.h"
#include "abilities/api/IAbilityHolder.h"
#include "core/save/data/AbilityLevelData.h"
#include "engine/base/scope.h"

// Looks after what an ability has left in the level, for all of its holders. Each ability that names a listener's class
// gets one, made after all services of the level and before the save is handed out. Each kind's listener derives from
// TypedAbilityPersistentListener.
class AbilityPersistentListener : public Living {
public:
    AbilityPersistentListener();
    virtual void AssignAbilityData(const BaseAbility& ability) = 0;  // throws when the ability is of another kind

protected:
    // Called when the save is loaded, and whenever holders were activated or deactivated.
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
    // The record of each holder who has had the ability in this level, active or not, by the ability's instance id.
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
