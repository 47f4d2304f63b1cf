#include <map>

#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "debug/console/BaseDebugOptions.h"
#include "events/api/LTEMessages.h"

// Debug page that shows which reminders request a badge on the event tab.
class LTEReminderDebugs : public BaseDebugOptions {
public:
    LTEReminderDebugs();

private:
    struct Heard {
        DateTime At;
        int SecondUntil = DebugLTEReminderEvent::NotDue;
    };
    void countdown(std::string name, LTEReminderType type);

    std::map<LTEReminderType, Heard> _reminders;
    Inject<ITimeService> _timeService;
};
DEBUG_PAGE(LTEReminderDebugs, Application)

LTEReminderDebugs::LTEReminderDebugs() {
    on([this](const DebugLTEReminderEvent& reminder) {
        _reminders[reminder.Type] = {_timeService->Now(), reminder.SecondUntil};
    });
    category("LTE Reminder");
    countdown("StartLTEReminder", LTEReminderType::HasntStartLTE);
    countdown("ClaimLTEReminder", LTEReminderType::NeedToClaim);
    value("NoteReminder", [] { return std::string("Reminders below require to be in LTE to update"); });
    countdown("WumbeMaxLimitLTEReminder", LTEReminderType::WumblesSpaceFull);
    countdown("FreeChestsLTEReminder", LTEReminderType::FreeChestsFull);
    countdown("WumbleIdleLTEReminder", LTEReminderType::WumblesIdle);
}

void LTEReminderDebugs::countdown(std::string name, LTEReminderType type) {
    value(std::move(name), [this, type]() -> std::string {
        const auto [at, seconds] = _reminders[type];
        if (seconds == DebugLTEReminderEvent::NotDue) return "Never";
        if (seconds == 0) return "Now";
        return ToTimeString(at + TimeSpan::FromSeconds(seconds) - _timeService->Now(), 2);
    });
}
