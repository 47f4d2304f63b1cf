#pragma once
#include <utility>

#include "core/time/DateTime.h"
#include "core/util/Flags.h"

// Older saves mark an event's showcase as seen with the first two flags together. AllSeenLTEShowCases lists it too, so
// the flags need not be converted.
ENUM(UISaveFlags, SeenLTEPopup = 1, EnteredMagicWumbleScree = 2, SeenLTEMagicShowCasePopup = 4, OwesFlagsInfo = 8,
     OwesReviewPrompt = 16, OwesWebShopReminder = 32)
FLAGS(UISaveFlags)

// Remembers what the interface shows only once, or only now and then.
struct UISaveData {
    bool Has(UISaveFlags flags) const { return Contains(_uiFlagData, flags); }
    void Set(UISaveFlags flags, bool on) { _uiFlagData = on ? _uiFlagData | flags : _uiFlagData & ~flags; }
    // Notes which event the SeenLTE flags are about. If it is another event than before, the flags are cleared.
    void TurnToEvent(DateTime hardStart) {
        if (std::exchange(_eventStart, hardStart) != hardStart)
            Set(UISaveFlags::SeenLTEPopup | UISaveFlags::SeenLTEMagicShowCasePopup, false);
    }
    DateTime LastNews;  // when the pause between unasked popups last began; see NewsScheduler
    FIELDS("A", _uiFlagData, "B", _eventStart, "C", LastNews)

private:
    UISaveFlags _uiFlagData{};
    DateTime _eventStart;  // the start of the event that the SeenLTE flags are about
};
