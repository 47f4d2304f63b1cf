#include "debug/autoplayer/AutoPlayerPopupCloser.h"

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

// Name prefixes of the buttons that lead back to the game, in the order in which they are tried. Buttons that answer a
// question come first. "Activate" is safe to press, because popups with that button only open when the bot or a tester
// opens them.
static constexpr std::array<std::string_view, 14> WaysOut{"Activate", "Leave", "GiveUp",   "MissOut", "Later",
                                                          "Close",    "Pass",  "Continue", "Collect", "Claim",
                                                          "Skip",     "Go",    "Ok",       "Exit"};

static constexpr double SecondsToRead = 1, SecondsBetweenPresses = 0.4;  // the pace of an impatient player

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

bool AutoPlayerPopupCloser::ClearWay() {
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
    // Press in the frame nearest to the planned time, so that rounding errors can't delay a press by a frame.
    const bool isTime = now + Game::current().frameTime() / 2 >= _nextPress;
    if (front && !front->IsAnimating() && isTime) {
        _nextPress = now + SecondsBetweenPresses;
        Press();
    }
    return isLevel;
}

// Presses one button per call, in order, and then the back key. Starts over when the first button changes, because the
// panel is then asking something new.
void AutoPlayerPopupCloser::Press() {
    const std::vector<Button*> buttons = Buttons();
    const Button* best = buttons.empty() ? nullptr : buttons.front();
    if (std::exchange(_best, best) != best) _attempts = 0;
    const size_t choice = size_t(_attempts++) % (buttons.size() + 1);
    choice < buttons.size() ? buttons[choice]->click() : _backKey->OnBackButtonUsed();
}

std::vector<Button*> AutoPlayerPopupCloser::Buttons() const {
    // Do not press any buttons of the HUD. If one of its tabs is open, the back key closes it.
    if (_front->PanelId() == TollmarkPanelIds::HUD) return {};
    std::vector<Button*> buttons = _front->object().allBelow<Button>(false);
    std::erase_if(buttons, [](const Button* each) { return !each->usable() || CostsSomething(*each); });
    SortStably(buttons, RankOf);
    return buttons;
}
