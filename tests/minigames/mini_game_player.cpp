#include "minigames/mini_game_player.h"

#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "engine/input/pointer.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "support/gallery.h"

using TollmarkPanelIds::MINIGAME_JUBBLEDROP_HUD;

void enterMiniGame(Driver& game, const std::string& settings) {
    publish(LoadMiniGameEvent{{"Debug", format("MainGame_{}", game.level()), Asset<BaseMiniGameSettings>(settings)}});
    game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
    game.wait(0.5);
}

JDManager* currentBoard() { return dynamic_cast<JDManager*>(ServiceUtilities::TryGetServiceItem<MiniGameManager>()); }

JDManager& waitForBoard(Driver& game) {
    game.waitFor(MINIGAME_JUBBLEDROP_HUD);
    game.wait(4.1);
    return *currentBoard();
}

void holdCartAt(float x) {
    const Vec2 point = currentBoard()->Background().ToScreen({x, 12, 0});
    Pointer::current().held() ? Pointer::current().move(point) : Pointer::current().press(point);
}

void pourAllAt(Driver& game, float x) {
    holdCartAt(x);
    game.waitUntil("the last coin is down", [] { return currentBoard()->GameEnded(); }, 40);
    Pointer::current().release();
    game.frame();
}

// Whoever only wants to get on finds one coin in the cart, and the prize for the first point.
static const WayOut boardWayOut(MINIGAME_JUBBLEDROP_HUD, [](Driver& game) {
    if (!currentBoard()) return;
    JDManager& board = *currentBoard();
    if (!board.GameEnded()) {
        board.BallsRemaining = std::min(board.BallsRemaining, 1);
        pourAllAt(game, 0);
    }
    if (game.sees(MINIGAME_JUBBLEDROP_HUD, "Continue")) game.tap(MINIGAME_JUBBLEDROP_HUD, "Continue");
});

static const GallerySample boardSamples[] = {
    GallerySample({.panel = MINIGAME_JUBBLEDROP_HUD,
                   .state = "Go",
                   .show = [](Driver& game) { enterMiniGame(game, "boards/Board2"); },
                   .after = 3.5}),
    GallerySample({.panel = MINIGAME_JUBBLEDROP_HUD, .state = "End", .show = [](Driver& game) {
                       enterMiniGame(game, "boards/Board1");
                       waitForBoard(game).BallsRemaining = 3;
                       pourAllAt(game, 0);
                   }})};
