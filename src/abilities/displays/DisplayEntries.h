#pragma once
#include "abilities/displays/VisualisationHandlers.h"

// Each entry of a display's settings says which holder and result it is for. The first entry that fits is used.

struct HolderFilter {
    ElementId HolderId;
    std::string TargetAbilityResult;  // the exact class of the result; empty for any
    FIELDS(HolderId, TargetAbilityResult)

    bool Fits(const DisplayedAbility& display) const;
};

struct HolderAbilityFilter : HolderFilter {
    ElementId AbilityId;
    FIELDS(BASE(HolderFilter), AbilityId)

    bool Fits(const DisplayedAbility& display) const {
        return AbilityId == display.Ability->Id && HolderFilter::Fits(display);
    }
};

template <class Entry>
const Entry* EntryFor(const std::vector<Entry>& entries, const DisplayedAbility& display) {
    for (const Entry& entry : entries) {
        if (entry.Fits(display)) return &entry;
    }
    return nullptr;
}
