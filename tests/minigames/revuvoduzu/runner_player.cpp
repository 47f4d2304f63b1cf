#include "minigames/revuvoduzu/runner_player.h"

#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"
#include "support/gallery.h"

using TollmarkPanelIds::MINIGAME_REVUVODUZU_HUD;

RevUvoduzuMinigameManager* currentRun() {
    return dynamic_cast<RevUvoduzuMinigameManager*>(ServiceUtilities::TryGetServiceItem<MiniGameManager>());
}

RevUvoduzuMinigameManager& waitForTrack(Driver& game) {
    game.waitUntil("the run begins", [] { return currentRun() && currentRun()->GameStarted(); });
    return *currentRun();
}

void steerTo(Driver& game, float x) {
    static constexpr float unitsAcrossTheScreen = 9;
    const auto above = [](float place) {
        const Rect middle = Screen::current().area();
        return Vec2{middle.center().x + place / unitsAcrossTheScreen * middle.width, middle.center().y};
    };
    Pointer& finger = Pointer::current();
    finger.held() ? finger.move(above(x)) : finger.press(above(currentRun()->Player().object().position().x));
    game.frame();
}

void skipToTheChest() {
    RevUvoduzuMinigameManager& run = *currentRun();
    run.StartGame();
    const Vec3 goal = run.object().getBelow<RevUvoduzuTile_End>()->object().position() - Vec3{0, 0, 2};
    for (RevUvoduzuTrackTrigger* each : run.object().allBelow<RevUvoduzuTrackTrigger>()) {
        if (each->object().position().z < goal.z) each->object().setActive(false);
    }
    run.Player().object().setPosition(goal);
}

void runTheBestWay(Driver& game, const std::string& pictures) {
    waitForTrack(game);
    playMiniGame(game, pictures);
}

// Lets tests leave the crowd runner quickly: moves the crowd to the chest, and continues.
static const WayOut trackWayOut(MINIGAME_REVUVODUZU_HUD, [](Driver& game) {
    if (!currentRun()) return;
    if (game.sees(MINIGAME_REVUVODUZU_HUD, "Paused")) game.tap(MINIGAME_REVUVODUZU_HUD, "Pause");
    if (!currentRun()->Player().IsMovementPaused()) skipToTheChest();
    if (game.sees(MINIGAME_REVUVODUZU_HUD, "Continue")) game.tap(MINIGAME_REVUVODUZU_HUD, "Continue");
});

static const GallerySample trackSamples[] = {
    GallerySample({.panel = MINIGAME_REVUVODUZU_HUD,
                   .state = "Paused",
                   .show =
                       [](Driver& game) {
                           enterMiniGame(game, "minigames/tracks/Track2");
                           waitForTrack(game);
                           game.wait(3.5);
                           game.tap(MINIGAME_REVUVODUZU_HUD, "Pause");
                       }}),
    GallerySample({.panel = MINIGAME_REVUVODUZU_HUD, .state = "End", .show = [](Driver& game) {
                       enterMiniGame(game, "minigames/tracks/Track1");
                       runTheBestWay(game);
                       game.wait(2);
                   }})};
