#pragma once
#include "core/types/TutorialTypes.h"
#include "core/util/OrderedMap.h"
#include "engine/base/task.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/targets/FTUETargetsHandler.h"

// A hint that comes again and again: a hand or a bubble at something useful, for as long as its conditions hold. It
// blocks nothing. See content/tutorial/reminders/.
class FTUESoftReminder : public FTUEConditionalExecutable {
public:
    FTUESoftReminderId ReminderId{};
    FTUETargetsHandler TargetsHandler;
    FTUETargetsHandler WayBack;  // used in place of TargetsHandler if its first target is out of sight; may be empty

    Task<> RunReminder();
};

// All reminders, one for each id. Of several that are ready, the first comes.
struct FTUESoftReminderSettings : AssetObject {
    FTUESoftReminder& GetFTUESoftReminder(FTUESoftReminderId id) const;  // throws when there is none
    std::vector<FTUESoftReminder*> AllReminders() const;

protected:
    OrderedMap<FTUESoftReminderId, Asset<FTUESoftReminder>> _ftueSoftReminderIdToReminderAssetDict;
};
