#pragma once
#include "abilities/displays/VisualisationHandlers.h"

// Handler settings have entries for specific Wumbles (holders), abilities and results. The first matching entry is
// used.

struct HolderFilter {
    ElementId HolderId;
    std::string TargetAbilityResult;  // exact class name of the result; empty matches any result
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
