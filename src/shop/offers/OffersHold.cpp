#include "shop/offers/OffersHold.h"

#include "engine/base/message.h"

OffersHold OffersHold::Take() {
    OffersHold hold([](int number) { publish(OffersHeldEvent{number, false}); });
    publish(OffersHeldEvent{hold.Number(), true});
    return hold;
}
