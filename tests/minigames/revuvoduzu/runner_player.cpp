#include "minigames/revuvoduzu/runner_player.h"

#include <algorithm>

#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/mini_game_player.h"
#include "minigames/revuvoduzu/RevUvoduzuMinigameManager.h"
#include "minigames/revuvoduzu/crowd/RevUvoduzuPlayer.h"
#include "minigames/revuvoduzu/track/RevUvoduzuEncounters.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"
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
        return Screen::current().size() * Vec2{0.5f + place / unitsAcrossTheScreen, 0.3f};
    };
    Pointer& finger = Pointer::current();
    finger.held() ? finger.move(above(x)) : finger.press(above(currentRun()->Player().object().position().x));
    game.frame();
}

void skipToTheChest() {
    RevUvoduzuMinigameManager& run = *currentRun();
    run.StartGame();
    const Vec3 goal = run.object().getBelow<RevUvoduzuTile_End>()->object().position() - Vec3{0, 0, 2};
    for (RevUvoduzuEncounter* each : run.object().allBelow<RevUvoduzuEncounter>()) {
        if (each->object().position().z < goal.z) each->object().setActive(false);
    }
    run.Player().object().setPosition(goal);
}

// The side of each gate, from the first to the last: -1 or 1.
static std::vector<float> bestSides(const RevUvoduzuSettings& track) {
    const auto layers = track.GetPossiblePaths(int(track.LevelTiles.size()) - 1);
    const auto* node = &*std::ranges::max_element(layers.back(), {}, &RevUvoduzuSettings::PathNode::num);
    std::vector<float> sides;
    for (size_t layer = layers.size() - 1; layer > 0; node = &layers[--layer][size_t(node->previousIndex)]) {
        if (node->optionName != "Fight") sides.insert(sides.begin(), node->optionName == "LeftGate" ? -1 : 1);
    }
    return sides;
}

void runTheBestWay(Driver& game, const std::string& pictures) {
    const Ref<RevUvoduzuMinigameManager> run = &waitForTrack(game);
    const std::vector<float> sides = bestSides(run->Track());
    const auto gates = run->object().allBelow<RevUvoduzuGate>();
    const auto obstacles = run->object().allBelow<RevUvoduzuObstacle>();
    const double begin = game.time();
    for (int nextPicture = 0; !run->GameEnded();) {
        if (run->Player().IsDead() || game.time() > begin + 60) game.fail("The best way does not lead to the chest");
        const auto gate = std::ranges::find(gates, false, &RevUvoduzuGate::Triggered);
        float x = gate == gates.end() ? 0 : 1.8f * sides.at(size_t(gate - gates.begin()));
        const float behind = run->Player().object().position().z - 1.5f;
        const auto obstacle =
            std::ranges::find_if(obstacles, [=](auto* each) { return each->object().position().z > behind; });
        if (obstacle != obstacles.end() && gate != gates.end()) {
            const Vec3 place = (*obstacle)->object().position();
            if (place.z < (*gate)->object().position().z) x = place.x < 0 ? 3 : -3;
        }
        steerTo(game, x);
        if (!pictures.empty() && game.time() - begin > 1.5 * nextPicture)
            game.picture(format("{}_{:02}", pictures, nextPicture++));
    }
    Pointer::current().release();
    game.frame();
}

// Whoever only wants to get on is put before the chest, and wins the prize for the first point.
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
                           enterMiniGame(game, "tracks/Track2");
                           waitForTrack(game);
                           game.wait(3.5);
                           game.tap(MINIGAME_REVUVODUZU_HUD, "Pause");
                       }}),
    GallerySample({.panel = MINIGAME_REVUVODUZU_HUD, .state = "End", .show = [](Driver& game) {
                       enterMiniGame(game, "tracks/Track1");
                       runTheBestWay(game);
                       game.wait(2);
                   }})};
