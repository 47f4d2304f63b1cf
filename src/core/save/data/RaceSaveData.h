#pragma once
#include "core/save/data/PetClock.h"
#include "core/save/data/Record.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/time/DateTime.h"

// The pet's bone race, which continues from level to level.
struct JubbleBonesSaveData : PetClock {
    bool RaceActive = false;
    DateTime RaceExpireDateTime;
    int JubbleBonesCollected = 0;
    int GatesActivated = 0;
    bool PetReadyToActivate = false;
    std::vector<SerializedRewardData> RaceRewards;
    bool PetActive = false;
    std::vector<std::string> TriggeredOfferIDs;
    int RequiredGatesToActivated = 0;
    int JubbleBonesSpawned = 0;
    DateTime RaceStartDateTime;
    int ExtensionsGrantedCount = 0;
    bool IsReactivating = false;     // in this level, the pet was brought back for gems, and has not left since
    bool IsDepartureUnseen = false;  // the pet has left, and the player has not been told yet
    // Rewards that the player missed in the previous race. They are kept until the player has seen the offer to buy
    // them.
    std::vector<SerializedRewardData> FinalBones;
    int FirstFinalBone = 0;  // the index of the first missed reward on the previous race's track
    FIELDS(BASE(PetClock), "A", RaceActive, "C", RaceExpireDateTime, "D", JubbleBonesCollected, "E", GatesActivated,
           "F", PetReadyToActivate, "G", RaceRewards, "I", PetActive, "J", TriggeredOfferIDs, "L",
           RequiredGatesToActivated, "M", JubbleBonesSpawned, "N", RaceStartDateTime, "O", ExtensionsGrantedCount, "Q",
           IsReactivating, "R", IsDepartureUnseen, "S", FinalBones, "T", FirstFinalBone)
};

struct CoOpRacePlayerSaveData {
    int StartingValue = 0, EndValue = 0;
    FIELDS("A", StartingValue, "B", EndValue)
};

// A level's race against simulated players.
struct CoOpRaceSaveData {
    bool RaceSetup = false;
    bool RewardsClaimed = false;
    DateTime RaceStartedDate;
    int PlayerRacePoints = 0;
    int RaceProfileIndex = 0;
    Records<CoOpRacePlayerSaveData> AllRacePlayers;  // the simulated players
    int RandomStartingMin = 0;
    std::vector<std::string> TimedOffersTiggered;
    int GroupPoints = 0;  // the group's highest score so far
    FIELDS("A", RaceSetup, "B", RewardsClaimed, "C", RaceStartedDate, "D", PlayerRacePoints, "E", RaceProfileIndex, "F",
           AllRacePlayers, "G", RandomStartingMin, "H", TimedOffersTiggered, "I", GroupPoints)
};
