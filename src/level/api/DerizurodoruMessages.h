#pragma once
#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// Messages about derizurodorus, which are blossoms that grow on obstacles for a while.

struct ShowDerizurodoruEvent {
    bool IsLoad = false;  // true if the blossom comes from the save; then it appears without an animation
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration, Remaining;
    Callback<> OnComplete;  // called once the blossom is shown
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

struct UIShowDerizUrodoruPopupEvent {  // Shows a derizurodoru that the workers cannot reach yet.
    GridVector IdPos;
};
// Offers to start an expired derizurodoru again for gems. OnComplete gets the player's answer. If the player closes the
// popup without an answer, as with the back key, OnComplete is not called and the blossom stays expired.
struct UIShowDerizurodoruExpiredPopupEvent {
    GridVector Location;
    TimeSpan Duration;
    int GemCost = 0;
    Callback<bool> OnComplete;
    Callback<> OnNotAsked;  // called if other popups kept the player from seeing the offer
};
