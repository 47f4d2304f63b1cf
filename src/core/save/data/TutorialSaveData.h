#pragma once
#include <map>
#include <optional>

#include "core/types/TutorialTypes.h"

// The completed tutorial sections, one bit each, and the progress of unfinished ones.
struct FTUESaveDataStruct {
    std::map<FTUESectionId, int> NextSteps;  // the steps at which interrupted sections resume; others restart
    std::map<FTUESectionId, int> Begins;     // how many times each unfinished section was started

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

// When each of the tutorial's soft reminders was last shown, and when the player last did the actions that they
// suggest. In ticks of the game clock; empty if never.
struct FTUESoftReminderSaveData {
    std::map<FTUESoftReminderId, std::optional<int64_t>> TooltipShowTimes;
    std::optional<int64_t> LastCardUpgradeTime, LastFactoryAutomationTime, LastBuildingLevelUpTime,
        LastClaimedFreeChestTime, LastClaimedFreeGemsTime, LastSpinLuckyWheelTime, LastUsedConsumableTime,
        LastUsedClearObstacleNowTime;
    FIELDS("A", TooltipShowTimes, "B", LastCardUpgradeTime, "C", LastFactoryAutomationTime, "D",
           LastBuildingLevelUpTime, "E", LastClaimedFreeChestTime, "F", LastClaimedFreeGemsTime, "G",
           LastSpinLuckyWheelTime, "H", LastUsedConsumableTime, "I", LastUsedClearObstacleNowTime)
};
