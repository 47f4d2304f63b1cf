#include "tutorial/FTUESoftReminder.h"

#include "engine/base/error.h"
#include "hud/places/ExpandableButtonTabController.h"

CONTENT(FTUESoftReminder, BASE(FTUEConditionalExecutable), ReminderId, TargetsHandler, WayBack)
CONTENT(FTUESoftReminderSettings, _ftueSoftReminderIdToReminderAssetDict)

Task<> FTUESoftReminder::RunReminder() {
    if (!MeetsConditions()) co_return;
    FTUETarget* target = TargetsHandler.FirstTarget();
    if (const SceneObject* object = target ? target->GetTargetObject() : nullptr) {
        if (auto* group = object->getAbove<ExpandableButtonTabController>()) group->Show(false);
    }
    const bool isAway = WayBack.FirstTarget() && target && !target->IsInSight();
    (isAway ? WayBack : TargetsHandler).RenderDarkenatorTarget(ReminderId);
    co_await until([this] { return !MeetsConditions(); });
}

FTUESoftReminder& FTUESoftReminderSettings::GetFTUESoftReminder(FTUESoftReminderId id) const {
    const Asset<FTUESoftReminder>* found = _ftueSoftReminderIdToReminderAssetDict.Find(id);
    if (found && *found) return **found;
    throw Error("FTUESoftReminderSettings.GetFTUESoftReminder: Could not find FTUESoftReminder for ID: {}.",
                enumName(id));
}

std::vector<FTUESoftReminder*> FTUESoftReminderSettings::AllReminders() const {
    std::vector<FTUESoftReminder*> all;
    for (const auto& [id, reminder] : _ftueSoftReminderIdToReminderAssetDict) {
        if (reminder) all.push_back(reminder.get());
    }
    return all;
}
