#pragma once
#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// The life of a derizurodoru: a blossom that grows on an obstacle for a while.

struct ShowDerizurodoruEvent {
    bool IsLoad = false;  // it was there before: no entrance, and nobody is called
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration, Remaining;
    Callback<> OnComplete;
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

struct UIShowDerizUrodoruPopupEvent {  // of one that is out of reach
    GridVector IdPos;
};
// Offers to start an expired one again for gems; the answer says whether the player wants to. It stays without one when
// the offer goes by itself.
struct UIShowDerizurodoruExpiredPopupEvent {
    GridVector Location;
    TimeSpan Duration;
    int GemCost = 0;
    Callback<bool> OnComplete;
    Callback<> OnNotAsked;  // when other popups have kept the offer from being seen
};
