#include "analytics/api/ClaimAnalyticEvent.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudMessages.h"

namespace {
// A banner among the shop's offers. A tap scrolls to the web shop's gem packs.
class XsollaBannerUI : public Component {
public:
    void OnTapped() {
        publish(ClaimAnalyticEvent{.ClaimSource = "XsollaStoreBanner"});
        publish(UIShowShopEvent{.group = ShopGroups::XsollaGems, .OverTime = true});
    }
};
}  // namespace

CONTENT(XsollaBannerUI, ACTION(OnTapped))
