#pragma once
#include "engine/base/scope.h"
#include "shop/offers/OfferInstance.h"

class ConfigService;
class Doorkeeper;
class ITimeService;
class OffersService;
struct GlobalOfferSettings;

// Opens the popups of offers by themselves: of each new one after its delay, and of some once more before they end. One
// that the player has seen, also by opening it, does not come.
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
