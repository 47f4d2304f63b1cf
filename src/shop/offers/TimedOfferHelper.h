#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "shop/api/TimedOfferData.h"

class CohortingService;
class ConfigService;
class OffersService;
struct GlobalOfferSettings;

// Starts the timed offers of an event or a race when they are due. An offer ends at the latest when the next one is
// due, or shortly before the event or race ends. The caller saves the ids of the offers that were started.
class TimedOfferHelper : public LivingObject {
public:
    TimedOfferHelper();
    using TimedOffers = std::vector<TimedOfferData>;

    // Starts one offer at most. If several are due, this is the last of them.
    void CheckToTriggerTimedOffers(const TimedOffers& timedOffers, float remainingSeconds,
                                   std::vector<std::string>& triggeredOfferIDs);
    void ResetTimedOffers(const TimedOffers& timedOffers);  // ends these offers, and lets them come again

    // Returns the index of the first offer from `startingIndex` on that is due, is meant for this player, and was not
    // started yet.
    std::optional<size_t> TryGetNextAvailableTimedOffer(size_t startingIndex, const TimedOffers& timedOffers,
                                                        float remainingSeconds,
                                                        const std::vector<std::string>& triggeredOfferIDs) const;

private:
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
};
