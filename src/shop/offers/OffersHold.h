#pragma once
#include "core/util/Hold.h"

struct OffersHeldEvent {
    int HoldNumber = 0;
    bool IsHeld = false;
};

// Take one while the player looks at an offer. Until it is given back, no offer starts by the calendar or runs out.
//     _offersHold = OffersHold::Take();
class [[nodiscard]] OffersHold : public Hold {
public:
    OffersHold() = default;  // holds nothing
    static OffersHold Take();

private:
    explicit OffersHold(void (*giveBack)(int number)) : Hold(giveBack) {}
};
