#pragma once
#include "core/save/data/Record.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/time/DateTime.h"

// The pet's race for bones, which runs through a whole campaign.
struct JubbleBonesSaveData {
    bool RaceActive = false;
    DateTime PetExpireDateTime;
    DateTime RaceExpireDateTime;
    int JubbleBonesCollected = 0;
    int GatesActivated = 0;
    bool PetReadyToActivate = false;
    std::vector<SerializedRewardData> RaceRewards;
    bool VudOdudaTimerPaused = false;
    bool PetActive = false;
    std::vector<std::string> TriggeredOfferIDs;
    std::string PauseTime;  // what the pet's timer showed when it paused
    int RequiredGatesToActivated = 0;
    int JubbleBonesSpawned = 0;
    DateTime RaceStartDateTime;
    int ExtensionsGrantedCount = 0;
    float PauseSeconds = 0;  // what the pet's timer had left
    bool IsReactivating = false;
    FIELDS("A", RaceActive, "B", PetExpireDateTime, "C", RaceExpireDateTime, "D", JubbleBonesCollected, "E",
           GatesActivated, "F", PetReadyToActivate, "G", RaceRewards, "H", VudOdudaTimerPaused, "I", PetActive, "J",
           TriggeredOfferIDs, "K", PauseTime, "L", RequiredGatesToActivated, "M", JubbleBonesSpawned, "N",
           RaceStartDateTime, "O", ExtensionsGrantedCount, "P", PauseSeconds, "Q", IsReactivating)
};

struct CoOpRacePlayerSaveData {
    int StartingValue = 0, EndValue = 0;
    FIELDS("A", StartingValue, "B", EndValue)
};

// The race against other players in one level.
struct CoOpRaceSaveData {
    bool RaceSetup = false;
    bool RewardsClaimed = false;
    DateTime RaceStartedDate;
    int PlayerRacePoints = 0;
    int RaceProfileIndex = 0;
    Records<CoOpRacePlayerSaveData> AllRacePlayers;  // the others
    int RandomStartingMin = 0;
    std::vector<std::string> TimedOffersTiggered;
    FIELDS("A", RaceSetup, "B", RewardsClaimed, "C", RaceStartedDate, "D", PlayerRacePoints, "E", RaceProfileIndex, "F",
           AllRacePlayers, "G", RandomStartingMin, "H", TimedOffersTiggered)
};
