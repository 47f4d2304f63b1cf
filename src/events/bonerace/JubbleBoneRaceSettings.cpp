#include "events/bonerace/JubbleBoneRaceSettings.h"

#include <algorithm>
#include <functional>

#include "backend/cohorting/CohortProfile.h"
#include "rewards/granting/Reward.h"
#include "shop/offers/OfferData.h"

CONTENT(JubbleBoneRaceSettings, RequiredGatesToActivate, ReactivatePetGemPerHourCost, GemCostPerFinalBoneRewards,
        RaceOffers, RewardPool, TownTimers)

TimeSpan TownTimers::CycleLength() const { return TimeSpan::FromHours(std::max(EventDuration, 1)); }

int TownTimers::HoursOfStretch(int index) const {
    return TimeRequired.empty() ? 0 : TimeRequired[std::clamp<int>(index, 0, int(TimeRequired.size()) - 1)];
}

int TownTimers::HoursThroughStretch(int index) const {
    int hours = 0;
    for (int i = 0; i <= index; ++i) hours += HoursOfStretch(i);
    return hours;
}

const TownTimers* JubbleBoneRaceSettings::FindTown(int town) const {
    const auto found = std::ranges::find(TownTimers, town, &TownTimers::Town);
    return found == TownTimers.end() ? nullptr : &*found;
}

static bool BoneCanPay(const Asset<Reward>& reward) {
    using enum RewardTypes;
    if (PaysNothing(reward)) return false;
    const RewardTypes kind = reward->RewardHolder.RewardType;
    return kind == CurrencyRewardWithStageScaling || kind == Chest || kind == CardRewardWithStageScaling;
}

void JubbleBoneRaceSettings::Loaded(const Json& json, FieldReader& reader) {
    for (auto& pool : RewardPool) {
        if (std::erase_if(pool.RewardOptions, std::not_fn(BoneCanPay)) || pool.RewardOptions.empty())
            reader.error(json["RewardPool"], "each pool needs options: scaled currency, chests or scaled cards");
    }
    std::erase_if(RewardPool, [](const auto& pool) { return pool.RewardOptions.empty(); });
    for (const auto& town : TownTimers) {
        if (town.TimeRequired.empty() || town.EventDuration <= 0)
            reader.error(json["TownTimers"], format("town {} needs TimeRequired and an EventDuration", town.Town));
    }
    if (GemCostPerFinalBoneRewards.size() < std::min(RewardPool.size(), MostFinalRewards))
        reader.error(json, "GemCostPerFinalBoneRewards needs a price for one, two and three rewards");
    SortTimedOffers(RaceOffers, json["RaceOffers"], reader);
}
