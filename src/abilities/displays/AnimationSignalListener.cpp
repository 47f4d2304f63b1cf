#include "abilities/displays/AnimationSignalListener.h"

#include "engine/base/log.h"
#include "presentation/assets/DynamicMonoManager.h"

void AnimationSignalListener::ReportIfMissed(const Asset<AnimationEventID>& signal, std::string_view role,
                                             std::string_view who) const {
    if (Heard(signal)) return;
    logError("[{}] Triggered the cast animation sequence, but didn't receive the {} signal '{}'", who, role,
             signal.name());
}

AnimatorEventReceiver* FindSignalReceiver(DynamicMonoManager& visual, std::string_view who) {
    if (auto* receiver = visual.GetReference<AnimatorEventReceiver>()) return receiver;
    logError(
        "[{}] Unable to find the AnimatorEventReceiver component on the visual model '{}'. Can't manage the ability "
        "display",
        who, visual.object().name);
    return nullptr;
}
