#pragma once
#include <utility>

#include "core/time/DateTime.h"
#include "core/util/Flags.h"

// Older saves use the first two flags together to mark an event's showcase as seen. AllSeenLTEShowCases lists it too,
// so the flags need no migration.
ENUM(UISaveFlags, SeenLTEPopup = 1, EnteredMagicWumbleScree = 2, SeenLTEMagicShowCasePopup = 4, OwesFlagsInfo = 8,
     OwesReviewPrompt = 16, OwesWebShopReminder = 32)
FLAGS(UISaveFlags)

// Tracks UI that is shown only once, or only occasionally.
struct UISaveData {
    bool Has(UISaveFlags flags) const { return Contains(_uiFlagData, flags); }
    void Set(UISaveFlags flags, bool on) { _uiFlagData = on ? _uiFlagData | flags : _uiFlagData & ~flags; }
    // Sets the event that the SeenLTE flags refer to. If the event has changed, the flags are cleared.
    void TurnToEvent(DateTime hardStart) {
        if (std::exchange(_eventStart, hardStart) != hardStart)
            Set(UISaveFlags::SeenLTEPopup | UISaveFlags::SeenLTEMagicShowCasePopup, false);
    }
    DateTime LastNews;  // when the cooldown between unprompted popups last started; see NewsScheduler
    FIELDS("A", _uiFlagData, "B", _eventStart, "C", LastNews)

private:
    UISaveFlags _uiFlagData{};
    DateTime _eventStart;  // the start of the event that the SeenLTE flags refer to
};
