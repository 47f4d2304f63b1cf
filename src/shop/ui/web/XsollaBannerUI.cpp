#include "analytics/api/ClaimAnalyticEvent.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"

namespace {
// A banner among the offers of the shop. A tap scrolls down to the gem packs of the web shop.
class XsollaBannerUI : public Component {
public:
    void OnTapped() {
        publish(ClaimAnalyticEvent{.ClaimSource = "XsollaStoreBanner"});
        publish(UIShowShopEvent{.group = ShopGroups::XsollaGems, .OverTime = true});
    }
};
}  // namespace

CONTENT(XsollaBannerUI, ACTION(OnTapped))
