#pragma once
#include "core/util/Hold.h"

struct OfferScheduleHeldEvent {
    int HoldNumber = 0;
    bool IsHeld = false;
};

// Take one while the player looks at an offer. Until it is given back, no offer starts by the calendar or runs out.
//     _scheduleHold = OfferScheduleHold::Take();
class [[nodiscard]] OfferScheduleHold : public Hold {
public:
    OfferScheduleHold() = default;  // holds nothing
    static OfferScheduleHold Take();

private:
    explicit OfferScheduleHold(void (*giveBack)(int number)) : Hold(giveBack) {}
};
