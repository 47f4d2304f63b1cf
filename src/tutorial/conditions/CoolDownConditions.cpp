// Cooldowns that keep soft reminders from nagging. They are met when some hours have passed since the player last did
// what the reminder teaches, or last saw the reminder.
#include "core/save/IPlayerDataService.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/time/ITimeService.h"
#include "tutorial/FTUEService.h"
#include "tutorial/conditions/FTUECondition.h"

namespace {
using Stamps = FTUESoftReminderSaveData;

// Met when `_hours` have passed since a timestamp in the save, or when there is no timestamp. Reads the main campaign's
// save, even during an event.
class CoolDown : public CheckedPerTick<> {
protected:
    using Stamp = std::optional<int64_t>;
    CoolDown(Stamp Stamps::* stamp, float hours, const char* since) : _hours(hours), _stamp(stamp), _since(since) {}

    virtual Stamp LastTime(const Stamps& stamps) const { return stamps.*_stamp; }
    bool HaveConditionsBeenMet() override { return TimeLeft().value_or(TimeSpan()).Ticks <= 0; }
    std::string Failure() override {
        const auto left = TimeLeft();
        if (!left) return "Failed: ";
        const std::string hours =
            left->Days() ? format("{}:{}", left->Days(), left->Hours()) : format("{}", left->Hours());
        return format("Need to wait X time after {}: {}:{:02}:{:02}", _since, hours, left->Minutes(), left->Seconds());
    }

    float _hours;

private:
    std::optional<TimeSpan> TimeLeft() const {
        const auto stamps = _playerDataService->MainSection<Stamps>();
        const Stamp last = stamps ? LastTime(*stamps) : Stamp();
        if (!last) return {};
        return TimeSpan{*last} + TimeSpan::FromHours(_hours) - TimeSpan{_timeService->NowTicks()};
    }

    Stamp Stamps::* _stamp;
    const char* _since;
    InjectFromLevel<ITimeService> _timeService;
    InjectFromLevel<IPlayerDataService> _playerDataService;
};

struct FTUECondition_HasNotAutomatedFactoryInXHours : CoolDown {
    FTUECondition_HasNotAutomatedFactoryInXHours()
        : CoolDown(&Stamps::LastFactoryAutomationTime, 24, "the last automated factory") {}
};
struct FTUECondition_HasNotClaimedFreeChestInXHours : CoolDown {
    FTUECondition_HasNotClaimedFreeChestInXHours()
        : CoolDown(&Stamps::LastClaimedFreeChestTime, 48, "the last claimed free chest") {}
};
struct FTUECondition_HasNotClaimedFreeGemsInXHours : CoolDown {
    FTUECondition_HasNotClaimedFreeGemsInXHours()
        : CoolDown(&Stamps::LastClaimedFreeGemsTime, 48, "the last claimed free gems") {}
};
struct FTUECondition_HasNotLeveledUpBuildingForXHours : CoolDown {
    FTUECondition_HasNotLeveledUpBuildingForXHours()
        : CoolDown(&Stamps::LastBuildingLevelUpTime, 24, "the last building level up") {}
};
struct FTUECondition_HasNotSpunLuckyWheelInXHours : CoolDown {
    FTUECondition_HasNotSpunLuckyWheelInXHours()
        : CoolDown(&Stamps::LastSpinLuckyWheelTime, 48, "the last spin lucky wheel") {}
};
struct FTUECondition_HasNotUpgradedCardInXHours : CoolDown {
    FTUECondition_HasNotUpgradedCardInXHours() : CoolDown(&Stamps::LastCardUpgradeTime, 24, "the last card upgrade") {}
};
struct FTUECondition_HasNotUsedAConsumableInXHours : CoolDown {
    FTUECondition_HasNotUsedAConsumableInXHours()
        : CoolDown(&Stamps::LastUsedConsumableTime, 120, "using a consumable") {}
};
struct FTUECondition_HasNotUsedClearObstacleNowPopupInXHours : CoolDown {
    FTUECondition_HasNotUsedClearObstacleNowPopupInXHours()
        : CoolDown(&Stamps::LastUsedClearObstacleNowTime, 120, "using Clear Obstacle Now Popup") {}
};

// Stays met while the reminder's own bubble is shown. Showing the bubble restarts the cooldown, which must not end the
// reminder.
struct FTUECondition_HasNotSeenTooltipInXHours : CoolDown {
    FTUECondition_HasNotSeenTooltipInXHours() : CoolDown(nullptr, 24, "seeing this tooltip") {}
    Stamp LastTime(const Stamps& stamps) const override {
        const auto shown = stamps.TooltipShowTimes.find(_tooltipId);
        return shown == stamps.TooltipShowTimes.end() ? Stamp() : shown->second;
    }
    bool HaveConditionsBeenMet() override {
        return *FTUEService::ShowingFTUESoftReminder == _tooltipId || CoolDown::HaveConditionsBeenMet();
    }

    FTUESoftReminderId _tooltipId = FTUESoftReminderId::UpgradeCards;
};
}  // namespace

CONTENT(FTUECondition_HasNotAutomatedFactoryInXHours, "_hoursOfNotAutomatingFactory", _hours)
CONTENT(FTUECondition_HasNotClaimedFreeChestInXHours, "_hoursOfNotClaimingFreeChest", _hours)
CONTENT(FTUECondition_HasNotClaimedFreeGemsInXHours, "_hoursOfNotClaimingFreeGems", _hours)
CONTENT(FTUECondition_HasNotLeveledUpBuildingForXHours, "_hoursOfNotLevelingUpBuilding", _hours)
CONTENT(FTUECondition_HasNotSpunLuckyWheelInXHours, "_hoursOfNotSpunLuckyWheel", _hours)
CONTENT(FTUECondition_HasNotUpgradedCardInXHours, "_hoursOfNotUpgradingCards", _hours)
CONTENT(FTUECondition_HasNotUsedAConsumableInXHours, "_hoursOfNotUsingConsumable", _hours)
CONTENT(FTUECondition_HasNotUsedClearObstacleNowPopupInXHours, "_hoursOfNotUsingClearObstacleNowPopup", _hours)
CONTENT(FTUECondition_HasNotSeenTooltipInXHours, _tooltipId, "_hoursOfNotSeeingTooltip", _hours)
