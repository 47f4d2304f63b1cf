#pragma once
#include "core/time/DateTime.h"
#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// The life of a derizurodoru: a blossom that grows on an obstacle for a while.

struct ShowDerizurodoruEvent {
    bool IsLoad = false;  // it was there before, and needs no entrance
    GridVector Location;
    DateTime StartTime;
    TimeSpan Duration, Remaining;
    Callback<> OnComplete;  // it is shown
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
// Offers to start an expired one again for gems. OnComplete hears whether the player wants that. Without an answer, as
// after the back key, nobody is called and the blossom stays expired.
struct UIShowDerizurodoruExpiredPopupEvent {
    GridVector Location;
    TimeSpan Duration;
    int GemCost = 0;
    Callback<bool> OnComplete;
    Callback<> OnNotAsked;  // when other popups have kept the offer from being seen
};
