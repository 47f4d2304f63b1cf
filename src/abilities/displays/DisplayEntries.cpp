#include "abilities/displays/DisplayEntries.h"

#include "core/util/ClassName.h"

bool HolderEntry::Fits(const AbilityDisplay& display) const {
    const AbilityResult& result = *display.Result;
    return HolderId == display.HolderId &&
           (TargetAbilityResult.empty() || TargetAbilityResult == ClassName(typeid(result)));
}
