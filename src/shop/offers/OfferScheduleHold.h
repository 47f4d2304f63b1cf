#pragma once
#include "core/util/Hold.h"

struct OfferScheduleHeldEvent {
    int HoldNumber = 0;
    bool IsHeld = false;
};

// Pauses the offer schedule for as long as this object exists: no scheduled offer starts, and no offer expires. Take
// one while the player is looking at an offer.
//     _scheduleHold = OfferScheduleHold::Take();
class [[nodiscard]] OfferScheduleHold : public Hold {
public:
    OfferScheduleHold() = default;  // does not pause anything
    static OfferScheduleHold Take();

private:
    explicit OfferScheduleHold(void (*giveBack)(int number)) : Hold(giveBack) {}
};
