#include "events/cooprace/CoOpetitionRaceSettings.h"

#include <algorithm>

#include "backend/cohorting/CohortProfile.h"
#include "rewards/granting/Reward.h"
#include "shop/offers/OfferData.h"

CONTENT(CoOpetitionRaceGlobalSettings, DisableEventActivation, PointsOfObstacle, PointsOfStructure, TeamPointsPerPoint,
        LongestHeadStartInMins)
CONTENT(CoOpetitionRaceBalanceProfile, AllCoopPlayers)
CONTENT(CoOpetitionRaceLevelSettings, RaceDurationInHours, RaceVersion, LeaderboardRewards, GroupRewards,
        BalanceProfiles, TimedOffers)

static bool IsOneOf(const Asset<Reward>& reward, std::initializer_list<RewardTypes> kinds) {
    return !PaysNothing(reward) && std::ranges::count(kinds, reward->RewardHolder.RewardType);
}

void CoOpetitionRaceLevelSettings::Loaded(const Json& json, FieldReader& reader) {
    using enum RewardTypes;
    SortTimedOffers(TimedOffers, json, reader);
    if (RaceDurationInHours <= 0) reader.error(json, "a race needs RaceDurationInHours");
    if (BalanceProfiles.empty()) reader.error(json, "a race needs BalanceProfiles");
    for (const Asset<Reward>& reward : LeaderboardRewards) {
        if (!IsOneOf(reward, {Chest})) reader.error(json, format("a place pays a chest, not '{}'", reward.name()));
    }
    if (GroupRewards.size() > MostGroupRewards ||
        !std::ranges::is_sorted(GroupRewards, {}, &CoOpetitionRaceGroupReward::PointsRequired))
        reader.error(json, format("GroupRewards are {} at most, with rising points", MostGroupRewards));
    for (const CoOpetitionRaceGroupReward& goal : GroupRewards) {
        if (!IsOneOf(goal.Reward, {DirectCurrency, CurrencyRewardWithStageScaling, Chest, Consumable}))
            reader.error(json, format("a group is paid currency, chests or items, not '{}'", goal.Reward.name()));
    }
    std::erase_if(LeaderboardRewards, PaysNothing);  // the prizes after a missing one move up a place
    std::erase_if(GroupRewards, [](const CoOpetitionRaceGroupReward& goal) { return PaysNothing(goal.Reward); });
}
