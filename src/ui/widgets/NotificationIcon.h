#pragma once
#include "engine/animation/motions.h"
#include "engine/scene/scene.h"

class IAdsService;
class Label;

// A badge that says what waits behind a button (widget Notification). It has four looks and shows one at most.
class NotificationIcon : public Component {
public:
    void ShowNotificationBadgeAsCTA() { ShowOnly(cta.get()); }
    void ShowNotificationBadgeAsInfo(std::string_view text = "");
    void ShowNotificationBadgeAsAd() { ShowOnly(ads.get()); }
    void ShowNotificationBadgeAsNewItems() { ShowOnly(newItems.get()); }
    void Hide() { ShowOnly(nullptr); }
    // Shows the call to action if something is free, the badge for a video if it costs a video, and otherwise nothing.
    // For a player who has removed the advertisements, a video counts as free.
    void ShowWhatWaits(bool isFree, bool isForVideo, const IAdsService& ads);
    bool IsVisible() const;  // the look for new items does not count

protected:
    Ref<SceneObject> cta, info, ads, newItems;
    Ref<Label> infoTxt;
    Punch _arrival{.by = {0.35f, 0.35f, 0.35f}, .seconds = 0.3};

private:
    void ShowOnly(SceneObject* look);
};
