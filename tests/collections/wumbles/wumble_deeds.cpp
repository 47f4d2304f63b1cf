#include "collections/wumbles/wumble_deeds.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "collections/api/CollectionsPanelIds.h"
#include "collections/wumbles/MagicObstacleActivation.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "hud/api/HudPanelIds.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "level/ui/floating_views.h"
#include "support/driver.h"

static bool hasWumbles(const Driver& game) {
    return game.service<SystemUnlockingService>().CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles);
}

void openWumbleTab(Driver& game) {
    game.tap(TollmarkPanelIds::HUD, "Tabs/Wumbles");
    game.wait(0.6);
    if (game.shows(TollmarkPanelIds::POPUP_LTE_INFO)) game.back();
    game.waitUntilGone(TollmarkPanelIds::POPUP_LTE_INFO);
}

void tapBell(Driver& game, const MetaObstacleInstance& bell) {
    SceneObject& view = viewOver(bell.Model->object(), "Button");
    for (const SceneObject* pin : view.children()) {
        if (pin->active()) return tapView(game, view, pin->name);
    }
    game.fail("The bell has no button");
}

bool clearBell(Driver& game) {
    const auto& activation = game.service<MagicObstacleActivation>();
    if (activation.IsRunning()) return false;  // a lesson began meanwhile, and the bell is about to break
    for (const MetaObstacleInstance& bell : game.service<MetaObstacleFactory>().MetaObstacles()) {
        const auto* wumble =
            game.service<MetaWumbleService>().GetWumbleInstanceAt(bell.MetaObstacleGridData.MetaObstacleIndex);
        if (!activation.CanActivateObstacle(bell, *wumble) || !hasWumbles(game)) continue;
        tapBell(game, bell);
        game.waitUntil("the bell to break", [&] { return bell.IsRemoved; });
        game.backToLevel();
        return true;
    }
    return false;
}

bool upgradeWumble(Driver& game) {
    const std::vector<MetaWumbleInstance*> ready = game.service<MetaWumbleService>().GetUpgradableWumbles();
    if (ready.empty() || !hasWumbles(game)) return false;
    const MetaWumbleInstance& wumble = *std::ranges::min(ready, {}, &MetaWumbleInstance::GetNextUpgradeCostCurrency);
    openWumbleTab(game);
    game.tap(TollmarkPanelIds::HUD, "Found/" + wumble.Data.name());
    game.tap(TollmarkPanelIds::MAGICWUMBLES_INFOPOPUP, "Buy");
    game.backToLevel();
    return true;
}
