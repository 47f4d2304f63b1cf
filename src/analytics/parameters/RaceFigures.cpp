#include "analytics/parameters/RaceFigures.h"

#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/cooprace/CoOpetitionRaceService.h"

std::optional<CoopRaceFigures> CoopRaceFigures::OfLevel() {
    const CoOpetitionRaceService* race = FromLevel<CoOpetitionRaceService>().get();
    if (!race || !(race->EventRunning() || race->RewardsClaimable())) return std::nullopt;
    const CoOpetitionRaceLevelSettings* settings = race->RaceLevelSettings();
    const CoOpetitionRaceBalanceProfile* profile = race->RaceBalanceProfile();
    return CoopRaceFigures{.Start = race->StartEventDate(),
                           .End = race->EndEventDate(),
                           .Version = settings ? std::to_string(settings->RaceVersion) : "",
                           .Profile = profile ? profile->name() : "",
                           .Id = settings ? settings->name() : "",
                           .SecondsPassed = race->GetSecondsPassed(),
                           .RandomStartingMin = race->RandomStartingMin(),
                           .PlayerPoints = race->PlayerPoints(),
                           .PlayerPosition = race->GetForceCurrentPlayerPosition()};
}

std::optional<BoneRaceFigures> BoneRaceFigures::OfLevel() {
    const JubbleBoneRaceService* race = FromLevel<JubbleBoneRaceService>().get();
    if (!race) return std::nullopt;
    return BoneRaceFigures{.IsActive = race->BoneRaceActive(),
                           .BonesSpawned = race->TotalBonesSpawned(),
                           .BonesCollected = race->BonesCollected(),
                           .Rewards = int(race->AllLoadedRewards().size()),
                           .Extensions = race->ExtensionsGrantedCount(),
                           .SecondsActive = race->TotalSecondsActive(),
                           .SecondsRemaining = race->TotalSecondsRemaining(),
                           .DurationSeconds = race->TotalDurationActiveSeconds()};
}
