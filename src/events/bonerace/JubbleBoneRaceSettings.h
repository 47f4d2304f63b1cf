#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "engine/data/content.h"
#include "shop/api/TimedOfferData.h"

struct Reward;

// The rewards that one bone may pay; each cycle draws one. Only scaled currency, chests and scaled cards are allowed.
struct RewardPool {
    std::vector<Asset<Reward>> RewardOptions;
    FIELDS(RewardOptions)
};

struct TownTimers {
    int Town = 0;  // a level, counted from 1
    // The pet's hours for each stretch up to a gate. The last number also holds for all later stretches.
    std::vector<int> TimeRequired;
    int EventDuration = 0;  // the hours of a cycle that begins in this level
    FIELDS(Town, TimeRequired, EventDuration)

    TimeSpan CycleLength() const;
    int HoursOfStretch(int index) const;
    int HoursThroughStretch(int index) const;  // the hours from the level's beginning to this stretch's end
};

// The rules of the pet's race for bones.
struct JubbleBoneRaceSettings : AssetObject, IDynamicConfig {
    static constexpr size_t MostFinalRewards = 3;

    int RequiredGatesToActivate = 0;  // how many gates bring the pet back; the very first time it takes only one gate
    float ReactivatePetGemPerHourCost = 0;
    std::vector<int> GemCostPerFinalBoneRewards;  // the prices of one, two and three bones in the final offer
    std::vector<TimedOfferData> RaceOffers;       // the offers of each cycle, the earliest first
    std::vector<struct RewardPool> RewardPool;    // one for each bone
    std::vector<struct TownTimers> TownTimers;

    const struct TownTimers* FindTown(int town) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
