#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "shop/api/TimedOfferData.h"

class CohortingService;
class ConfigService;
class OffersService;
struct GlobalOfferSettings;

// Hands out the timed offers of an event or a race as they fall due. Each lasts until shortly before the end, or until
// the next one comes. The caller keeps the ids of those that were handed out, in its own save record.
class TimedOfferHelper : public Living {
public:
    TimedOfferHelper();
    using TimedOffers = std::vector<TimedOfferData>;

    // Adds one offer at most: of several that are due, the last.
    void CheckToTriggerTimedOffers(const TimedOffers& timedOffers, float remainingSeconds,
                                   std::vector<std::string>& triggeredOfferIDs);
    void ResetTimedOffers(const TimedOffers& timedOffers);  // ends them, and lets them come again

    // Returns the index of the first offer from `startingIndex` on that is due, is meant for this player, and was not
    // handed out yet.
    std::optional<size_t> TryGetNextAvailableTimedOffer(size_t startingIndex, const TimedOffers& timedOffers,
                                                        float remainingSeconds,
                                                        const std::vector<std::string>& triggeredOfferIDs) const;

private:
    Inject<CohortingService> _cohortingService;
    Inject<ConfigService> _configService;
    Inject<OffersService> _offersService;
    const GlobalOfferSettings& _settings;
};
