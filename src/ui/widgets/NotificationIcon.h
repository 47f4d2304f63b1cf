#pragma once
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class IAdsService;
class Label;

// A notification badge on a button (widget Notification). It shows at most one of its four variants.
class NotificationIcon : public Component {
public:
    void ShowNotificationBadgeAsCTA() { ShowOnly(cta.get()); }
    void ShowNotificationBadgeAsInfo(std::string_view text = "");
    void ShowNotificationBadgeAsAd() { ShowOnly(ads.get()); }
    void ShowNotificationBadgeAsNewItems() { ShowOnly(newItems.get()); }
    void Hide() { ShowOnly(nullptr); }
    // Shows the call-to-action badge if something is free, the ad badge if it can be had for watching a video ad, and
    // otherwise nothing. For players who have removed ads, the call-to-action badge replaces the ad badge.
    void ShowWhatWaits(bool isFree, bool isForVideo, const IAdsService& ads);
    bool IsVisible() const;  // ignores the badge for new items

protected:
    Ref<SceneObject> cta, info, ads, newItems;
    Ref<Label> infoTxt;
    Punch _arrival{.by = {0.35f, 0.35f, 0.35f}, .seconds = 0.3};

private:
    void ShowOnly(SceneObject* look);
};
