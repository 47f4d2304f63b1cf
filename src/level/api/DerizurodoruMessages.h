#pragma once
#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// Messages about derizurodorus, the blossoms that grow on obstacles for a limited time.

struct ShowDerizurodoruEvent {
    bool IsLoad = false;  // true if the derizurodoru was loaded from the save; it then appears without an animation
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration, Remaining;
    Callback<> OnComplete;  // called once the derizurodoru is shown
};
struct DerizurodoruSpawnedEvent {
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration, RequiredEstimate;
};
struct DerizurodoruRestartEvent {
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration;
};
struct DerizurodoruExpiredEvent {
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration;
    bool OpenImmediately = false;
};
struct DerizurodoruRemovedEvent {
    GridVector Location;
    bool Expired = false;
    DateTime StartTime;
    TimeSpan Duration;
};

struct UIShowDerizUrodoruPopupEvent {  // Opens the popup for a derizurodoru that workers cannot reach yet.
    GridVector IdPos;
};
// Offers to restart an expired derizurodoru for gems. OnComplete receives the player's answer. If the player dismisses
// the popup without answering, OnComplete is not called and the derizurodoru stays expired.
struct UIShowDerizurodoruExpiredPopupEvent {
    GridVector Location;
    TimeSpan Duration;
    int GemCost = 0;
    Callback<bool> OnComplete;
    Callback<> OnNotAsked;  // called if other popups prevented the offer from being shown
};
