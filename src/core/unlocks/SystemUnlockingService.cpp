#include "core/unlocks/SystemUnlockingService.h"

#include <algorithm>

#include "backend/api/IRemoteFeatureLocks.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/util/EnumValues.h"
#include "engine/base/format.h"
#include "level/api/MiningGameMessages.h"

static bool lists(const std::vector<SystemUnlockingTypes>& systems, SystemUnlockingTypes system) {
    return std::ranges::find(systems, system) != systems.end();
}

SystemUnlockingService::SystemUnlockingService()
    : _settings(Inject<ConfigService>()->GetDynamicConfigOrEmpty<SystemUnlockingSettings>()),
      _remoteLocks(Inject<Scope>()->find<IRemoteFeatureLocks>()) {
    on(&SystemUnlockingService::TakeSaveData);
    on([this](const SaveDataLoadedEvent&) { SaveDataLoaded(); });
    on([this](const LevelStartedEvent&) { NewLevelLoaded(); });
    on([this](const UnlockSystemEvent& request) { UnlockSystem(request.SystemToUnlock); });
}

bool SystemUnlockingService::CheckIsUnlocked(SystemUnlockingTypes system) const {
    return _saveData && lists(_saveData->UnlockedSystems, system) && !CheckIsForceLocked(system);
}

bool SystemUnlockingService::CheckIsUnlockedAtHome(SystemUnlockingTypes system) const {
    const auto home = _playerDataService->MainSection<SystemUnlockSaveData>();
    return home && lists(home->UnlockedSystems, system) && !CheckIsForceLocked(system);
}

bool SystemUnlockingService::CheckIsForceLocked(SystemUnlockingTypes system) const {
    if (BlockRemoteLockingFeatures) return false;
    if (_remoteLocks && lists(_remoteLocks->RemoteLockedFeatures, system)) return true;
    return lists(_settings.AllSystemsForcedLocked, system);
}

int SystemUnlockingService::GetUnlockLevel(SystemUnlockingTypes system) const {
    return CheckIsForceLocked(system) ? -1 : _settings.GetUnlockLevel(system);
}

void SystemUnlockingService::ToggleSystemUnlocks(SystemUnlockingTypes system) {
    if (std::erase(_saveData->UnlockedSystems, system))
        publish(SystemsUpdatedEvent());
    else
        UnlockSystem(system);
}

void SystemUnlockingService::TakeSaveData(const GetSaveDataEvent& sections) {
    _saveData = sections.GetSaveData<SystemUnlockSaveData>();
    if (!_settings.UnlockAllSystems) return;
    for (const SystemUnlockingTypes system : enumValues<SystemUnlockingTypes>()) {
        if (!lists(_saveData->UnlockedSystems, system)) _saveData->UnlockedSystems.push_back(system);
    }
}

void SystemUnlockingService::SaveDataLoaded() {
    NewLevelLoaded();
    publish(SystemsUpdatedEvent());
}

void SystemUnlockingService::NewLevelLoaded() {
    if (_settings.UnlockAllSystems) {
        for (const SystemUnlockingTypes system : enumValues<SystemUnlockingTypes>()) UnlockSystem(system);
        return;
    }
    const int level = _campaignProgress->CurrentLevelIndex() + 1;
    for (const SystemLevelUnlockData& row : _settings.AllSystemLevelUnlocks) {
        if (row.LevelToUnlock <= level) UnlockSystem(row.SystemToUnlock);
    }
}

void SystemUnlockingService::UnlockSystem(SystemUnlockingTypes system) {
    if (!_saveData || lists(_saveData->UnlockedSystems, system)) return;
    _saveData->UnlockedSystems.push_back(system);
    publish(SystemsUpdatedEvent());
    publish(SaveGameEvent{.Source = format("UnlockSystem {}", enumName(system))});
}
