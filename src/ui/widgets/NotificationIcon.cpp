#include "ui/widgets/NotificationIcon.h"

#include "ads/api/IAdsService.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"

CONTENT(NotificationIcon, cta, info, ads, newItems, infoTxt, _arrival)

void NotificationIcon::ShowNotificationBadgeAsInfo(std::string_view text) {
    infoTxt->setText(text);
    ShowOnly(info.get());
}

void NotificationIcon::ShowWhatWaits(bool isFree, bool isForVideo, const IAdsService& ads) {
    if (isFree || (isForVideo && ads.CheckHasRemovedAds()))
        ShowNotificationBadgeAsCTA();
    else if (isForVideo)
        ShowNotificationBadgeAsAd();
    else
        Hide();
}

bool NotificationIcon::IsVisible() const {
    return cta->activeInHierarchy() || info->activeInHierarchy() || ads->activeInHierarchy();
}

void NotificationIcon::ShowOnly(SceneObject* look) {
    if (look && !look->active() && running()) punchScale(*this, object(), _arrival);
    for (SceneObject* each : {cta.get(), info.get(), ads.get(), newItems.get()}) each->setActive(each == look);
}
