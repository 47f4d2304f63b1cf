#include "minigames/mini_game_player.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "debug/autoplayer/MiniGameStrategy.h"
#include "engine/canvas/label.h"
#include "engine/input/pointer.h"
#include "engine/physics/collider.h"
#include "minigames/api/MinigamesPanelIds.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/jubbledrop/gates/JDGateBase.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "support/gallery.h"

using TollmarkPanelIds::MINIGAME_JUBBLEDROP_HUD;

std::vector<std::string> miniGamesIn(std::string_view folder) {
    std::vector<std::string> games = ContentFiles::addresses(folder);
    std::erase_if(games, [](const std::string& address) { return address.ends_with("Mirrored"); });
    EXPECT_FALSE(games.empty()) << "no mini-game is in " << folder;
    return games;
}

void enterMiniGame(Driver& game, const std::string& settings) {
    publish(LoadMiniGameEvent{{"Debug", format("MainGame_{}", game.level()), Asset<BaseMiniGameSettings>(settings)}});
    game.waitFor(TollmarkPanelIds::SPLASH_SCREEN);
    game.wait(0.5);
}

void playMiniGame(Driver& game, const std::string& pictures) {
    MiniGameStrategy strategy(game.service<MiniGameManager>());
    const double begin = game.time();
    int nextPicture = 0;
    while (const std::optional<Vec2> aim = strategy.Aim()) {
        if (game.time() > begin + 60) game.fail("The mini-game does not end");
        Pointer& finger = Pointer::current();
        finger.held() ? finger.move(*aim) : finger.press(*aim);
        game.frame();
        if (!pictures.empty() && game.time() - begin > 1.5 * nextPicture)
            game.picture(format("{}_{:02}", pictures, nextPicture++));
    }
    Pointer::current().release();
    game.frame();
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

namespace {
// Simulates a player who reads the labels of the upper gates and keeps the cart above the best one, with a short
// reaction time.
class GateFollower {
    static constexpr float reactionSeconds = 0.15f;

public:
    float Aim() {
        Look();
        float best = 1, next = _place;
        for (const Gate& gate : _gates) {
            const float place = PlaceOf(gate), worth = WorthAt(place) - 0.1f * std::abs(place - _place);
            if (worth > best) best = worth, next = place;
        }
        return _place = next;
    }

private:
    struct Gate {
        Vec3 place;
        float halfWidth, worth, speed;
    };

    void Look() {
        _gates.clear();
        for (JDGateBase* each : currentBoard()->object().allBelow<JDGateBase>()) {
            auto* contact = each->object().getBelow<Collider>();
            const auto* label = each->object().getBelow<Label>();
            const Vec3 place = each->object().position();
            if (place.y < 10 || !contact || !label) continue;
            const std::string& text = label->text();
            const float worth = text.starts_with('x') ? std::stof(text.substr(1)) : text.starts_with('-') ? 0 : 1;
            const auto before = _lastPlaces.find(each);
            const float way = before == _lastPlaces.end() ? 0 : place.x - before->second;
            _lastPlaces[each] = place.x;
            _gates.push_back({place, contact->bounds().size().x / 2, worth, way / float(Game::current().frameTime())});
        }
    }

    static float PlaceOf(const Gate& gate) { return gate.place.x - gate.speed * reactionSeconds; }
    float WorthAt(float x) const {
        float worth = 1;
        for (const Gate& gate : _gates) {
            if (std::abs(PlaceOf(gate) - x) < gate.halfWidth) worth *= gate.worth;
        }
        return worth;
    }

    std::vector<Gate> _gates;
    std::map<const JDGateBase*, float> _lastPlaces;
    float _place = 0;
};
}  // namespace

std::function<float()> followTheGates() {
    return [follower = GateFollower()]() mutable { return follower.Aim(); };
}

void playBoardWell(Driver& game) {
    const auto aim = followTheGates();
    game.waitUntil(
        "the last coin is down",
        [&] {
            holdCartAt(aim());
            return currentBoard()->GameEnded();
        },
        40);
    Pointer::current().release();
    game.frame();
}

void pourAllAt(Driver& game, float x) {
    holdCartAt(x);
    game.waitUntil("the last coin is down", [] { return currentBoard()->GameEnded(); }, 40);
    Pointer::current().release();
    game.frame();
}

// Lets tests leave the drop board quickly: pours a single coin, and continues.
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
                   .show = [](Driver& game) { enterMiniGame(game, "minigames/boards/Board2"); },
                   .after = 3.5}),
    GallerySample({.panel = MINIGAME_JUBBLEDROP_HUD, .state = "End", .show = [](Driver& game) {
                       enterMiniGame(game, "minigames/boards/Board1");
                       waitForBoard(game).BallsRemaining = 3;
                       pourAllAt(game, 0);
                   }})};
