#pragma once
#include "abilities/displays/VisualisationHandlers.h"

// Each entry of a display's settings says which holder and result it is for. The first entry that fits is used.

struct HolderEntry {
    ElementId HolderId;
    std::string TargetAbilityResult;  // the exact class of the result; empty for any
    FIELDS(HolderId, TargetAbilityResult)

    bool Fits(const AbilityDisplay& display) const;
};

struct HolderAbilityEntry : HolderEntry {
    ElementId AbilityId;
    FIELDS(BASE(HolderEntry), AbilityId)

    bool Fits(const AbilityDisplay& display) const {
        return AbilityId == display.Ability->Id && HolderEntry::Fits(display);
    }
};

template <class Entry>
const Entry* EntryFor(const std::vector<Entry>& entries, const AbilityDisplay& display) {
    for (const Entry& entry : entries) {
        if (entry.Fits(display)) return &entry;
    }
    return nullptr;
}
