#include "abilities/displays/DisplayEntries.h"

#include "core/util/ClassName.h"

bool HolderFilter::Fits(const DisplayedAbility& display) const {
    const AbilityResult& result = *display.Result;
    return HolderId == display.HolderId &&
           (TargetAbilityResult.empty() || TargetAbilityResult == ClassName(typeid(result)));
}
