#include "collections/wumbles/PresenceWumbleModel.h"

#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/template.h"
#include "level/pickups/HiddenThings.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/api/PanelMessages.h"

CONTENT(PresenceWumbleModel)

void PresenceWumbleModel::OnTouchUp(const Ray&) {
    if (HiddenThings::TakeUnderFinger()) return;
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    publish(UIAudioTapEvent());
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = _wumble});
}
