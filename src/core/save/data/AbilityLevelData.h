#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/save/data/UnixTime.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

// The data that a Wumble's ability saves in a level. Abilities that save more than this have their own derived class.
// Files store the class name in "$Type". Add each new class to the list in AbilityLevelData.cpp.
struct AbilityLevelData {
    virtual ~AbilityLevelData() = default;
    UnixTime LastActivatedTime;
    FIELDS("T", LastActivatedTime)
};

struct SplashLevelData : AbilityLevelData {
    static constexpr GridVector INVALID{-1, -1};  // no cell
    GridVector TargetPos = INVALID;               // the Wumble's cell, from which it will splash
    GridVector PreviousTarget = INVALID;
    FIELDS(BASE(AbilityLevelData), "B", TargetPos, "C", PreviousTarget)
};

struct HauntLevelData : AbilityLevelData {
    GridVector IncomeGeneratorHaunted;  // (0, 0) if there is none
    FIELDS(BASE(AbilityLevelData), "B", IncomeGeneratorHaunted)
};

struct ShardSmashInstanceData {
    GridVector Pos;
    int Count = 0;
    double Damage = 0;  // damage per shard
    FIELDS(Pos, Count, Damage)
};
struct ShardSmashLevelData : AbilityLevelData {
    std::vector<ShardSmashInstanceData> ShardSmashInstances;  // oldest first
    FIELDS(BASE(AbilityLevelData), "B", ShardSmashInstances)
};

// An obstacle whose reward was replaced.
struct SurpriseTarget {
    GridVector IdPos;
    ObstacleRewardTypes RewardType{};
    FIELDS(IdPos, RewardType)
};
struct SurpriseLevelData : AbilityLevelData {
    std::vector<SurpriseTarget> TargetPositions;  // newest first
    FIELDS(BASE(AbilityLevelData), "B", TargetPositions)
};

struct DragonsBreathTargetArea {
    GridVector BottomLeftPos;
    GridVector AreaSize;
    FIELDS(BottomLeftPos, AreaSize)
};
struct DragonsBreathLevelData : AbilityLevelData {
    std::vector<DragonsBreathTargetArea> TargetAreas;
    FIELDS(BASE(AbilityLevelData), "B", TargetAreas)
};

template <>
struct JsonConverter<Saved<AbilityLevelData>> {
    static void write(const Saved<AbilityLevelData>& record, Json& json);
    // Reads an ability's record. If its class is unknown or the data has an error, logs that and leaves the record
    // empty.
    static bool read(Saved<AbilityLevelData>& record, const Json& json, FieldReader& reader);
};

// Abilities that trigger once when a checkpoint is opened. All except NervousPace also trigger when a new level starts.
ENUM(AbilityTurns, SodaWave, DragonsBreath, NervousPace)

struct AbilityMapDataContainer {
    std::map<int64_t, Saved<AbilityLevelData>> AbilitySaveData;  // the keys come from GetAbilityInstanceId
    std::vector<int64_t> _forcedAbilityTriggers;  // keys of abilities whose next trigger needs no chance roll
    std::vector<AbilityTurns> Turns;              // abilities still to trigger, next one first
    FIELDS("A", AbilitySaveData, "B", _forcedAbilityTriggers, "C", Turns)

    bool HasForcedTrigger(int64_t instanceId) const;
    void SetForcedTrigger(int64_t instanceId, bool state);
};
