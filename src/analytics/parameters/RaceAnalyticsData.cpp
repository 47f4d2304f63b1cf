#include "analytics/parameters/RaceAnalyticsData.h"

#include <algorithm>
#include <cmath>

#include "core/application/InjectFromLevel.h"
#include "core/time/ITimeService.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/cooprace/CoOpetitionRaceService.h"

std::optional<CoopRaceAnalyticsData> CoopRaceAnalyticsData::OfLevel() {
    const CoOpetitionRaceService* race = InjectFromLevel<CoOpetitionRaceService>().get();
    if (!race || !(race->EventRunning() || race->RewardsClaimable())) return std::nullopt;
    const CoOpetitionRaceLevelSettings* settings = race->RaceLevelSettings();
    const CoOpetitionRaceBalanceProfile* profile = race->RaceBalanceProfile();
    return CoopRaceAnalyticsData{.Start = race->StartEventDate(),
                                 .End = race->EndEventDate(),
                                 .Version = settings ? std::to_string(settings->RaceVersion) : "",
                                 .Profile = profile ? profile->name() : "",
                                 .Id = settings ? settings->name() : "",
                                 .SecondsPassed = race->GetSecondsPassed(),
                                 .RandomStartingMin = race->RandomStartingMin(),
                                 .PlayerPoints = race->PlayerPoints(),
                                 .PlayerPosition = race->GetForceCurrentPlayerPosition()};
}

static int WholeSecondsBetween(DateTime from, DateTime to) {
    return std::max(0, Truncate<int>(std::ceil((to - from).TotalSeconds())));
}

std::optional<BoneRaceAnalyticsData> BoneRaceAnalyticsData::OfLevel() {
    const BoneRaceCycle* cycle = InjectFromLevel<BoneRaceCycle>().get();
    if (!cycle) return std::nullopt;
    const JubbleBonesSaveData& race = cycle->Race();
    if (!race.RaceActive) return BoneRaceAnalyticsData();
    const DateTime now = InjectFromLevel<ITimeService>()->Now();
    return BoneRaceAnalyticsData{
        .IsActive = true,
        .BonesSpawned = race.JubbleBonesSpawned,
        .BonesCollected = race.JubbleBonesCollected,
        .Rewards = int(race.RaceRewards.size()),
        .Extensions = race.ExtensionsGrantedCount,
        .SecondsActive = WholeSecondsBetween(race.RaceStartDateTime, now),
        .SecondsRemaining = WholeSecondsBetween(now, race.RaceExpireDateTime),
        .DurationSeconds = WholeSecondsBetween(race.RaceStartDateTime, race.RaceExpireDateTime)};
}
