#pragma once
#include "core/types/TutorialTypes.h"
#include "core/util/OrderedMap.h"
#include "engine/base/task.h"
#include "tutorial/FTUEConditionalExecutable.h"
#include "tutorial/targets/FTUETargetsHandler.h"

// A recurring hint: the hand or a bubble points at something useful while the reminder's conditions are met. It does
// not block input. See content/tutorial/reminders/.
class FTUESoftReminder : public FTUEConditionalExecutable {
public:
    FTUESoftReminderId ReminderId{};
    FTUETargetsHandler TargetsHandler;
    FTUETargetsHandler WayBack;  // used instead if the first target of TargetsHandler is out of view; may be empty

    Task<> RunReminder();
};

// All soft reminders, by ID. If several are ready, the first one in the file is shown.
struct FTUESoftReminderSettings : AssetObject {
    FTUESoftReminder& GetFTUESoftReminder(FTUESoftReminderId id) const;  // throws if there is none
    std::vector<FTUESoftReminder*> AllReminders() const;

protected:
    OrderedMap<FTUESoftReminderId, Asset<FTUESoftReminder>> _ftueSoftReminderIdToReminderAssetDict;
};
