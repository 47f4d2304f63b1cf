#pragma once
#include <utility>

#include "core/time/DateTime.h"
#include "core/util/Flags.h"

// Older saves noted the showcase by the first two flags together. AllSeenLTEShowCases tells of it too, so they need no
// translation.
ENUM(UISaveFlags, SeenLTEPopup = 1, EnteredMagicWumbleScree = 2, SeenLTEMagicShowCasePopup = 4, OwesFlagsInfo = 8,
     OwesReviewPrompt = 16, OwesWebShopReminder = 32)
FLAGS(UISaveFlags)

// What the interface shows only once, or only now and then.
struct UISaveData {
    bool Has(UISaveFlags flags) const { return Contains(_uiFlagData, flags); }
    void Set(UISaveFlags flags, bool on) { _uiFlagData = on ? _uiFlagData | flags : _uiFlagData & ~flags; }
    // Nothing of another event was seen yet.
    void TurnToEvent(DateTime hardStart) {
        if (std::exchange(_eventStart, hardStart) != hardStart)
            Set(UISaveFlags::SeenLTEPopup | UISaveFlags::SeenLTEMagicShowCasePopup, false);
    }
    DateTime LastNews;  // that came unasked and wants peace after it
    FIELDS("A", _uiFlagData, "B", _eventStart, "C", LastNews)

private:
    UISaveFlags _uiFlagData{};
    DateTime _eventStart;  // of the event that these tell of
};
