#include "collections/wumbles/wumble_deeds.h"

#include "account/api/AccountPanelIds.h"
#include "hud/api/HudPanelIds.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/MetaObstacleModel.h"
#include "level/ui/floating_views.h"
#include "support/driver.h"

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
