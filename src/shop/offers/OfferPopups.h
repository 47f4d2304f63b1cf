#pragma once
#include "engine/base/scope.h"
#include "shop/offers/OfferInstance.h"

class ConfigService;
class Doorkeeper;
class ITimeService;
class OffersService;
struct GlobalOfferSettings;

// Opens popups of offers unasked: one-time offers at once, some others after a delay, and some once more in their last
// minutes. The delayed popup is skipped if the player has seen it before, and the last one if they have seen it in
// these last minutes.
class OfferPopups : public Living {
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
    Inject<Doorkeeper> _doorkeeper;
    Inject<ITimeService> _timeService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
};
