#pragma once
#include "engine/base/scope.h"
#include "shop/offers/OfferInstance.h"

class ConfigService;
class ITimeService;
class NewsScheduler;
class OffersService;
struct GlobalOfferSettings;

// Opens offer popups automatically. One-time offers show their popup at the next opportunity. Other offers can show
// theirs after a delay, and again shortly before they end.
class OfferPopups : public LivingObject {
public:
    OfferPopups();

    static void ShowOfferPopup(const OfferInstance& offer, LocID overrideTitle = {}, LocID overrideSubTitle = {});
    void NoteSeen(const OfferInstance& offer);
    void ForceShowNextPopup();  // for testers

private:
    void AnnounceOffers();
    SharedOffer NextOneTimeOffer() const;
    SharedOffer NextNewOffer() const;
    SharedOffer NextLastChance() const;
    void ShowOneTimeOffer();
    void ShowNewOffer();
    void ShowLastChance();

    Inject<ConfigService> _configService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<ITimeService> _timeService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
};
