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
struct EnterLTERequest {};   // takes the player into the event, and first starts it if need be
struct LTEScreenOpenEvent {  // opens the event's tab
    bool ForceShow = false;  // if false, the tab waits until no popup is in the way
};
struct UIShowForceExitPopupEvent {};  // time is up, and the player is still in the event's level
struct UIShowEarlyEntryLTEPopupEvent {};
struct UIShowMagicWumbleShowCasePopupEvent {  // shows off the Wumble that an event gives
    ElementId WumbleID;
    std::string LTEID;
    Callback<> OnSeen{};
};

// The player has taken what they earned in an event that is over.
struct LTERewardsClaimedEvent {
    std::string LTEID;
    int FlagsCollected = 0;
    int LeaderboardPlacmeent = 0;
};

// Tells testers whether there is a reason to show the badge of the event's tab.
ENUM(LTEReminderType, WumblesSpaceFull, FreeChestsFull, WumblesIdle, HasntStartLTE, NeedToClaim)
struct DebugLTEReminderEvent {
    static constexpr int NotDue = INT_MAX - 1;
    LTEReminderType Type{};
    int SecondUntil = NotDue;
};
