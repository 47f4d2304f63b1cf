#include "shop/offers/OffersInstaller.h"

#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "shop/offers/StartedOfferChains.h"
#include "shop/offers/TimedOfferHelper.h"

void InstallOffers(Scope& scope) {
    scope.eager<StartedOfferChains>();
    scope.eager<OfferCalendar>();
    scope.eager<OffersService, IShopOffersInfo>();
    scope.eager<OfferSeller>();
    scope.eager<OfferPopups>();
    scope.eager<TimedOfferHelper>();
}
