#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "engine/data/content.h"
#include "shop/api/TimedOfferData.h"

struct Reward;

// What one bone may pay; each cycle draws one. Scaled currency, chests and scaled cards will do.
struct RewardPool {
    std::vector<Asset<Reward>> RewardOptions;
    FIELDS(RewardOptions)
};

struct TownTimers {
    int Town = 0;                   // a level, counted from 1
    std::vector<int> TimeRequired;  // the pet's hours for each stretch up to a gate; the last goes for all later ones
    int EventDuration = 0;          // hours of a cycle that begins here
    FIELDS(Town, TimeRequired, EventDuration)

    TimeSpan CycleLength() const;
    int HoursOfStretch(int index) const;
    int HoursThroughStretch(int index) const;  // from the level's beginning
};

// The rules of the pet's race for bones.
struct JubbleBoneRaceSettings : AssetObject, IDynamicConfig {
    static constexpr size_t MostFinalRewards = 3;

    int RequiredGatesToActivate = 0;  // that bring the pet back; its very first coming takes one
    float ReactivatePetGemPerHourCost = 0;
    std::vector<int> GemCostPerFinalBoneRewards;  // for the next reward, the next two, the next three
    std::vector<TimedOfferData> RaceOffers;       // of each cycle; the earliest first, once it is loaded
    std::vector<struct RewardPool> RewardPool;    // one for each bone
    std::vector<struct TownTimers> TownTimers;

    const struct TownTimers* FindTown(int town) const;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
