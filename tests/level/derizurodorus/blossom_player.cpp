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

bool tendBlossom(Driver& game) {
    const auto& blossoms = game.service<DerizurodoruService>();
    if (blossoms.Count() == 0) return false;
    const GridVector cell = blossoms[0];
    const auto& shown = game.service<DerizurodoruObstacleFactory>().SugarObstacles();
    if (!shown.contains(cell)) {
        // It lets others go first: popups, Wumbles, and an event that opens its tab.
        game.waitUntil("the blossom", [&] { return shown.contains(cell) || !game.whatIsHeld().empty(); });
        game.wait(1.5);  // its timer comes
    } else if (blossoms.IsWilted(cell) || game.service<LevelGridState>().IsGridPositionAccessible(cell)) {
        const auto busy = game.service<GameStateService>().GetInteractionStateHolder();  // nothing opens meanwhile
        tapBlossom(game, cell);
    } else {
        return false;
    }
    game.backToLevel();
    return true;
}

// The back key does not give a blossom up.
static const WayOut givingUp(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, [](Driver& game) {
    if (game.canTap(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, "GiveUp"))
        game.tap(TollmarkPanelIds::POPUP_DERIZURODORU_EXPIRED, "GiveUp");
});
