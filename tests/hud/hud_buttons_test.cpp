#include <gtest/gtest.h>

#include <map>

#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "events/lte/event_player.h"
#include "hud/HUD.h"
#include "hud/api/HudPanelIds.h"
#include "level/grid/LevelGridState.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Taps this point with a finger that moves a little. Returns whether the level reacted, which panels are open, and the
// game state.
std::string answerTo(Driver& game, Vec2 point) {
    Pointer::current().press(point);
    game.frame();
    const bool isInLevel = InputService::HoldsTouchable();
    Pointer::current().move(point + Vec2{0, 4});
    game.frame();
    Pointer::current().release();
    game.frame();
    std::string answer = isInLevel || InputService::IsRolling() ? "the level, " : "";
    for (const PanelID panel : game.service<UIPanelService>().ActivePanels()) answer += panel.ToString() + ", ";
    return answer + format("{}", enumName(game.service<GameStateService>().CurrentGameState()));
}

void expectSameAnswers(Driver& game) {
    std::vector<SceneObject*> buttons = game.pressables();
    std::erase_if(buttons, [](const SceneObject* each) { return !each->getAbove<HUD>(); });
    for (const char* counter : {"Gold", "Syrup"})  // taps these counters, too, although they are not buttons
        if (game.sees(TollmarkPanelIds::HUD, counter)) buttons.push_back(&game.find(TollmarkPanelIds::HUD, counter));
    std::map<std::string, std::string> answers;
    for (int row = -3; row < game.service<LevelGridState>().FurthestOccupiedZ(); row += 3) {
        for (const SceneObject* button : buttons) {
            // Tap each button in its centre and then below it, because the hit area of small buttons is larger than the
            // button. The second tap also unfolds a group that the first one has folded.
            for (const int below : {0, 36}) {
                game.lookAt({3, 0, float(row)});
                const Rectangle& area = *button->rectangle();
                const std::string answer = answerTo(game, area.toScreen(area.rect().center() - Vec2{0, float(below)}));
                const std::string touch = format("{}, {} below its middle", button->path(), below);
                if (row <= 0) answers[touch] = answer;  // the first taps may open popups that appear only once
                ASSERT_EQ(answer, answers[touch]) << touch << ", with row " << row << " in the middle of the picture";
                if (!game.whatIsHeld().empty()) game.backToLevel();
            }
        }
    }
}
}  // namespace

TEST(HudButtons, AnswerTheSameWhateverLiesBehindThem) {
    for (const int quarry : {2, 5, 12, 25}) {
        SCOPED_TRACE(format("quarry {}", quarry));
        Driver game({.level = quarry});
        expectSameAnswers(game);
    }
    SCOPED_TRACE("an event");
    Driver game(eventPlayer());
    enterEvent(game);
    expectSameAnswers(game);
}
