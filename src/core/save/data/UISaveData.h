#pragma once
#include "core/util/Flags.h"

// Older saves noted the showcase by the first two flags together. AllSeenLTEShowCases tells of it too, so they need no
// translation.
ENUM(UISaveFlags, SeenLTEPopup = 1, EnteredMagicWumbleScree = 2, SeenLTEMagicShowCasePopup = 4)
FLAGS(UISaveFlags)

// What the interface shows only once.
struct UISaveData {
    bool Has(UISaveFlags flags) const { return Contains(_uiFlagData, flags); }
    void Set(UISaveFlags flags, bool on) { _uiFlagData = on ? _uiFlagData | flags : _uiFlagData & ~flags; }
    FIELDS("A", _uiFlagData)

private:
    UISaveFlags _uiFlagData{};
};
