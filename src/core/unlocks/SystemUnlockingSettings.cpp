#include "core/unlocks/SystemUnlockingSettings.h"

#include <algorithm>

#include "engine/base/format.h"

CONTENT(SystemUnlockingSettings, UnlockAllSystems, AllSystemLevelUnlocks, AllSystemsForcedLocked)

int SystemUnlockingSettings::GetUnlockLevel(SystemUnlockingTypes system) const {
    const auto row = std::ranges::find(AllSystemLevelUnlocks, system, &SystemLevelUnlockData::SystemToUnlock);
    return row == AllSystemLevelUnlocks.end() ? -1 : row->LevelToUnlock;
}

void SystemUnlockingSettings::Loaded(const Json& json, FieldReader& reader) {
    for (const SystemLevelUnlockData& row : AllSystemLevelUnlocks) {
        if (std::ranges::count(AllSystemLevelUnlocks, row.SystemToUnlock, &SystemLevelUnlockData::SystemToUnlock) > 1)
            return reader.error(json["AllSystemLevelUnlocks"],
                                format("{} is listed twice", enumName(row.SystemToUnlock)));
    }
}
