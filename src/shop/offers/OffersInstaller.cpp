#include "shop/offers/OffersInstaller.h"

#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferChains.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "shop/offers/TimedOfferHelper.h"

void InstallOffers(Scope& scope) {
    scope.eager<OfferChains>();
    scope.eager<OfferCalendar>();
    scope.eager<OffersService, IOffersService>();
    scope.eager<OfferSeller>();
    scope.eager<OfferPopups>();
    scope.eager<TimedOfferHelper>();
}
