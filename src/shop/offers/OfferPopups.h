#pragma once
#include "engine/base/scope.h"
#include "shop/offers/OfferInstance.h"

class ConfigService;
class ITimeService;
class NewsScheduler;
class OffersService;
struct GlobalOfferSettings;

// Lets the popups of offers open by themselves. A one-time offer shows its popup without a delay of its own. Other
// offers can show theirs after a delay, and once more shortly before they end.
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
