#pragma once
#include "abilities/displays/VisualisationHandlers.h"

// The entries of display settings say whom they are for. Of those that fit, the first counts.

struct HolderEntry {
    ElementId HolderId;
    std::string TargetAbilityResult;  // the name of exactly its class; without one, any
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
