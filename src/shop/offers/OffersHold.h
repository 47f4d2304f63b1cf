#pragma once
#include "core/util/Hold.h"

struct OffersHeldEvent {
    int HoldNumber = 0;
    bool IsHeld = false;
};

// Keeps all live offers as they are while the player looks at one: none starts by the calendar, ends or pops up.
//     _offersHold = OffersHold::Take();
class [[nodiscard]] OffersHold : public Hold {
public:
    OffersHold() = default;  // holds nothing
    static OffersHold Take();

private:
    explicit OffersHold(void (*giveBack)(int number)) : Hold(giveBack) {}
};
