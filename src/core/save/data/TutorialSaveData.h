#pragma once
#include <map>
#include <optional>

#include "core/types/TutorialTypes.h"

// The tutorial sections that are done, one bit each, and notes about those that have begun.
struct FTUESaveDataStruct {
    std::map<FTUESectionId, int> NextSteps;  // the step with which a begun section goes on, unless it begins anew
    std::map<FTUESectionId, int> Begins;     // how often each unfinished section has begun

    bool HasBegun(FTUESectionId section) const { return NextSteps.contains(section); }
    int TimesBegun(FTUESectionId section) const {
        const auto begins = Begins.find(section);
        return begins == Begins.end() ? 0 : begins->second;
    }
    int NextStepOf(FTUESectionId section) const {
        const auto next = NextSteps.find(section);
        return next == NextSteps.end() ? 0 : next->second;
    }
    bool HasCompletedFTUE(FTUESectionId section) const { return _completedFTUEs & bitOf(section); }
    void SetFTUECompleted(FTUESectionId section, bool completed) {
        NextSteps.erase(section);
        Begins.erase(section);
        if (completed)
            _completedFTUEs |= bitOf(section);
        else
            _completedFTUEs &= ~bitOf(section);
    }
    FIELDS("A", _completedFTUEs, "B", NextSteps, "C", Begins)

private:
    static int64_t bitOf(FTUESectionId section) { return static_cast<int64_t>(uint64_t(1) << (int(section) & 63)); }

    int64_t _completedFTUEs = 0;
};

// When the player last did what the tutorial softly reminds of, in ticks of the game clock; empty when never.
struct FTUESoftReminderSaveData {
    std::map<FTUESoftReminderId, std::optional<int64_t>> TooltipShowTimes;
    std::optional<int64_t> LastCardUpgradeTime, LastFactoryAutomationTime, LastBuildingLevelUpTime,
        LastClaimedFreeChestTime, LastClaimedFreeGemsTime, LastSpinLuckyWheelTime, LastUsedConsumableTime,
        LastUsedClearObstacleNowTime;
    FIELDS("A", TooltipShowTimes, "B", LastCardUpgradeTime, "C", LastFactoryAutomationTime, "D",
           LastBuildingLevelUpTime, "E", LastClaimedFreeChestTime, "F", LastClaimedFreeGemsTime, "G",
           LastSpinLuckyWheelTime, "H", LastUsedConsumableTime, "I", LastUsedClearObstacleNowTime)
};
