#pragma once
#include <climits>
#include <string>

#include "core/config/ElementId.h"
#include "core/types/EventTypes.h"
#include "engine/base/callback.h"

struct LTEStateUpdatedEvent {
    std::string lteID;
    LTEStates State{};
};
struct EnterLTERequest {};   // enters the event, and starts it first if necessary
struct LTEScreenOpenEvent {  // opens the event's tab
    bool ForceShow = false;  // if false, waits until no popup is in the way
};
struct UIShowForceExitPopupEvent {};  // the event has ended, but the player is still in its level
struct UIShowEarlyEntryLTEPopupEvent {};
struct UIShowMagicWumbleShowCasePopupEvent {  // presents the Wumble that can be won in an event
    ElementId WumbleID;
    std::string LTEID;
    Callback<> OnSeen{};
};

// The player has claimed the final rewards of an event.
struct LTERewardsClaimedEvent {
    std::string LTEID;
    int FlagsCollected = 0;
    int LeaderboardPlacmeent = 0;
};

// Possible reasons for a badge on the event tab; only the last two are in use. DebugLTEReminderEvent tells the debug
// menu when a badge is due.
ENUM(LTEReminderType, WumblesSpaceFull, FreeChestsFull, WumblesIdle, HasntStartLTE, NeedToClaim)
struct DebugLTEReminderEvent {
    static constexpr int NotDue = INT_MAX - 1;
    LTEReminderType Type{};
    int SecondUntil = NotDue;
};
