#include "debug/autoplayer/AutoPlayerWayOut.h"

#include <algorithm>
#include <array>
#include <utility>

#include "core/application/AndroidBackButtonService.h"
#include "core/util/SortStably.h"
#include "engine/canvas/button.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/panels/UIPanelSettings.h"
#include "ui/widgets/buttons/PaidButton.h"

// The names of the buttons that lead on; those that answer a question come first. "Activate" is one of them: nobody but
// the bot has opened what the button activates.
static constexpr std::array<std::string_view, 14> WaysOut{"Activate", "Leave", "GiveUp",   "MissOut", "Later",
                                                          "Close",    "Pass",  "Continue", "Collect", "Claim",
                                                          "Skip",     "Go",    "Ok",       "Exit"};

static constexpr double SecondsToRead = 1, SecondsBetweenPresses = 0.4;  // as a person who wants to get on

static auto RankOf(const Button* button) {
    return std::ranges::find_if(WaysOut,
                                [&](std::string_view name) { return button->object().name.starts_with(name); });
}

static bool CostsSomething(const Button& button) {
    for (const SceneObject* object = &button.object(); object && !object->get<UIPanel>(); object = object->parent()) {
        if (object->get<PaidButton>() || object->name.starts_with("Buy")) return true;
    }
    return false;
}

bool AutoPlayerWayOut::ClearWay() {
    const UIPanelReference* reference = _panels->FrontPanel();
    UIPanel* front = reference ? _panels->GetPanel(reference->panelID) : nullptr;
    const bool isLevel = !front || (front->PanelId() == TollmarkPanelIds::HUD &&
                                    _gameState->CurrentGameState() == GameStateTypes::MainGameplay);
    if (isLevel) front = nullptr;
    const double now = Game::current().time();
    if (_front.get() != front) {
        _front = front;
        _attempts = 0;
        _nextPress = now + SecondsToRead;
    }
    // The frame that is nearest to the moment counts: so the rounding of summed frame times cannot delay a press.
    const bool isTime = now + Game::current().frameTime() / 2 >= _nextPress;
    if (front && !front->IsAnimating() && isTime) {
        _nextPress = now + SecondsBetweenPresses;
        Press();
    }
    return isLevel;
}

// Presses the buttons in turn, and then the back key. When a press has raised a question, another button is the first
// one, and the turns begin anew.
void AutoPlayerWayOut::Press() {
    const std::vector<Button*> buttons = Buttons();
    const Button* best = buttons.empty() ? nullptr : buttons.front();
    if (std::exchange(_best, best) != best) _attempts = 0;
    const size_t choice = size_t(_attempts++) % (buttons.size() + 1);
    choice < buttons.size() ? buttons[choice]->click() : _backKey->OnBackButtonUsed();
}

std::vector<Button*> AutoPlayerWayOut::Buttons() const {
    if (_front->PanelId() == TollmarkPanelIds::HUD) return {};  // one of its tabs, which the back key closes
    std::vector<Button*> buttons = _front->object().allBelow<Button>(false);
    std::erase_if(buttons, [](const Button* each) { return !each->usable() || CostsSomething(*each); });
    SortStably(buttons, RankOf);
    return buttons;
}
