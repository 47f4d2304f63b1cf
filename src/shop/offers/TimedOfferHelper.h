#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "shop/api/TimedOfferData.h"

class CohortingService;
class ConfigService;
class OffersService;
struct GlobalOfferSettings;

// Starts the timed offers of an event or race when they are due. An offer lasts at most until the next one is due, and
// the last offer until shortly before the event or race ends. The caller stores the ids of started offers.
class TimedOfferHelper : public LivingObject {
public:
    TimedOfferHelper();
    using TimedOffers = std::vector<TimedOfferData>;

    // Starts at most one offer: the latest one that is due. Skipped ones are marked as used.
    void CheckToTriggerTimedOffers(const TimedOffers& timedOffers, float remainingSeconds,
                                   std::vector<std::string>& triggeredOfferIDs);
    // Allows these offers to start again. Also ends live offers of their types.
    void ResetTimedOffers(const TimedOffers& timedOffers);

    // Returns the index of the first offer, from `startingIndex` on, that is due, matches the player's cohorts and has
    // not been started yet.
    std::optional<size_t> TryGetNextAvailableTimedOffer(size_t startingIndex, const TimedOffers& timedOffers,
                                                        float remainingSeconds,
                                                        const std::vector<std::string>& triggeredOfferIDs) const;

private:
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
};
