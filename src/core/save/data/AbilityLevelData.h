#pragma once
#include <map>

#include "core/save/data/Record.h"
#include "core/save/data/UnixTime.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

// The data that an ability of a Wumble keeps in a level. Abilities that keep more than this derive a class of their
// own. Files name the class in "$Type". Each new class has to be entered in the list of AbilityLevelData.cpp.
struct AbilityLevelData {
    virtual ~AbilityLevelData() = default;
    UnixTime LastActivatedTime;
    FIELDS("T", LastActivatedTime)
};

struct SplashLevelData : AbilityLevelData {
    static constexpr GridVector INVALID{-1, -1};  // no cell
    GridVector TargetPos = INVALID;               // where the Wumble waits or splashes from
    GridVector PreviousTarget = INVALID;
    FIELDS(BASE(AbilityLevelData), "B", TargetPos, "C", PreviousTarget)
};

struct HauntLevelData : AbilityLevelData {
    GridVector IncomeGeneratorHaunted;  // (0, 0) when there is none
    FIELDS(BASE(AbilityLevelData), "B", IncomeGeneratorHaunted)
};

struct ShardSmashInstanceData {
    GridVector Pos;
    int Count = 0;
    double Damage = 0;  // the damage that each shard does
    FIELDS(Pos, Count, Damage)
};
struct ShardSmashLevelData : AbilityLevelData {
    std::vector<ShardSmashInstanceData> ShardSmashInstances;  // oldest first
    FIELDS(BASE(AbilityLevelData), "B", ShardSmashInstances)
};

// An obstacle that was given another reward.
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
    // Reads an entry. The record stays empty, and the log says why, when the class is unknown or there is a mistake.
    static bool read(Saved<AbilityLevelData>& record, const Json& json, FieldReader& reader);
};

// Abilities that trigger once when a gate is opened. All but NervousPace also do so when a new level starts.
ENUM(AbilityTurns, SodaWave, DragonsBreath, NervousPace)

struct AbilityMapDataContainer {
    std::map<int64_t, Saved<AbilityLevelData>> AbilitySaveData;  // the keys come from GetAbilityInstanceId
    std::vector<int64_t> _forcedAbilityTriggers;  // the keys of abilities that trigger at the next occasion
    std::vector<AbilityTurns> Turns;              // abilities that are still to trigger, the next one first
    FIELDS("A", AbilitySaveData, "B", _forcedAbilityTriggers, "C", Turns)

    bool HasForcedTrigger(int64_t instanceId) const;
    void SetForcedTrigger(int64_t instanceId, bool state);
};
