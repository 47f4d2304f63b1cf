#include "collections/wumbles/PresenceWumbleModel.h"

#include "collections/api/MetaWumbleMessages.h"
#include "engine/scene/template.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/api/PanelMessages.h"

CONTENT(PresenceWumbleModel)

void PresenceWumbleModel::OnTouchUp(const Ray&) {
    HapticsService::PlayHaptic(ImpactFeedbackStyle::Light);
    publish(UIAudioTapEvent());
    publish(UIShowMetaWumbleInfoPopupEvent{.MetaWumbleID = _wumble});
}
