#include "ui/widgets/NotificationIcon.h"

#include "engine/canvas/label.h"
#include "engine/scene/template.h"

CONTENT(NotificationIcon, cta, info, ads, newItems, infoTxt, _arrival)

void NotificationIcon::ShowNotificationBadgeAsInfo(std::string_view text) {
    infoTxt->setText(text);
    ShowOnly(info.get());
}

bool NotificationIcon::IsVisible() const {
    return cta->activeInHierarchy() || info->activeInHierarchy() || ads->activeInHierarchy();
}

void NotificationIcon::ShowOnly(SceneObject* look) {
    if (look && !look->active() && running()) punchScale(*this, object(), _arrival);
    for (SceneObject* each : {cta.get(), info.get(), ads.get(), newItems.get()}) each->setActive(each == look);
}
