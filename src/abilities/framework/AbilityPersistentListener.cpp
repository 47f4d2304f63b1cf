#include "abilities/framework/AbilityPersistentListener.h"

#include "abilities/api/AbilityMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/util/ClassName.h"
#include "engine/base/log.h"

AbilityPersistentListener::AbilityPersistentListener() {
    on([this](const GetSaveDataEvent& save) { _abilityDataContainer = save.GetSaveData<AbilityMapDataContainer>(); });
    on([this](const SaveDataLoadedEvent&) { UpdateAbilitySaveData(); });
    on([this](const ActiveAbilitiesUpdatedEvent&) { UpdateAbilitySaveData(); });
}

void AbilityPersistentListener::ReportWrongRecord(const AbilityLevelData* record, const BaseAbility& ability,
                                                  const char* expected) {
    logError(
        "[TypedAbilityPersistentListener] Unable to process the save data '{}' that is assigned to the ability '{}' "
        "but is not of the expected format type '{}'",
        record ? ClassName(typeid(*record)) : "", ability.ToString(), expected);
}
