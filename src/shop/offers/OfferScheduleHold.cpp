#include "shop/offers/OfferScheduleHold.h"

#include "engine/base/message.h"

OfferScheduleHold OfferScheduleHold::Take() {
    OfferScheduleHold hold([](int number) { publish(OfferScheduleHeldEvent{number, false}); });
    publish(OfferScheduleHeldEvent{hold.Number(), true});
    return hold;
}
