#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "engine/data/content.h"
#include "shop/api/TimedOfferData.h"

struct Reward;

// The possible rewards for one bone. Each cycle picks one at random. Only scaled currency, scaled cards and chests are
// allowed.
struct RewardPool {
    std::vector<Asset<Reward>> RewardOptions;
    FIELDS(RewardOptions)
};

struct TownTimers {
    int Town = 0;  // the level's number, from 1
    // How many hours the pet gets for each stretch of the level. A stretch ends at a gate. The last value also applies
    // to all later stretches.
    std::vector<int> TimeRequired;
    int EventDuration = 0;  // the length of a cycle that starts in this level, in hours
    FIELDS(Town, TimeRequired, EventDuration)

    TimeSpan CycleLength() const;
    int HoursOfStretch(int index) const;
    int HoursThroughStretch(int index) const;  // the total from the level's start to the end of this stretch
};

struct JubbleBoneRaceSettings : AssetObject, IDynamicConfig {
    static constexpr size_t MostFinalRewards = 3;

    int RequiredGatesToActivate = 0;  // number of gates to open before the pet returns; only one before its first visit
    float ReactivatePetGemPerHourCost = 0;
    std::vector<int> GemCostPerFinalBoneRewards;  // the prices of one, two and three bones in the final offer
    std::vector<TimedOfferData> RaceOffers;       // the timed offers of each cycle, earliest first
    std::vector<struct RewardPool> RewardPool;    // one for each bone
    std::vector<struct TownTimers> TownTimers;

    const struct TownTimers* FindTown(int town) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
