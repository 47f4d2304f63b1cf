#pragma once
#include "core/util/Flags.h"

// The last one is the sum of the others: who has seen both popups has seen the showcase.
ENUM(UISaveFlags, SeenLTEPopup = 1, EnteredMagicWumbleScree = 2, SeenLTEMagicShowCasePopup = 3)
FLAGS(UISaveFlags)

// What the interface shows only once.
struct UISaveData {
    bool Has(UISaveFlags flags) const { return Contains(_uiFlagData, flags); }
    void Set(UISaveFlags flags, bool on) { _uiFlagData = on ? _uiFlagData | flags : _uiFlagData & ~flags; }
    FIELDS("A", _uiFlagData)

private:
    UISaveFlags _uiFlagData{};
};
