#include "collections/wumbles/PresenceWumbleModel.h"

#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/prefab.h"
#include "level/pickups/HiddenPickupHints.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/api/PanelMessages.h"

CONTENT(PresenceWumbleModel)

void PresenceWumbleModel::OnTouchUp(const Ray&) {
    if (HiddenPickupHints::TakeUnderFinger()) return;
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    publish(UIAudioTapEvent());
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = _wumble});
}
