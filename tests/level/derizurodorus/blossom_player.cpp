#include "level/derizurodorus/blossom_player.h"

#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "level/derizurodorus/DerizurodoruObstacleFactory.h"
#include "level/derizurodorus/DerizurodoruObstacleModel.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/grid/LevelGridState.h"
#include "level/ui/floating_views.h"
#include "presentation/input/GameStateService.h"
#include "support/driver.h"

void tapBlossom(Driver& game, GridVector cell) {
    const auto& shown = game.service<DerizurodoruObstacleFactory>().SugarObstacles();
    tapView(game, viewOver(shown.at(cell).Model->object(), "Timer"), "Button");
}

// The back key does not close the popup of a wilted blossom.
static const WayOut givingUp(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, [](Driver& game) {
    if (game.canTap(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, "GiveUp"))
        game.tap(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, "GiveUp");
});
