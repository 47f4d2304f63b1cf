#include <algorithm>
#include <array>
#include <utility>

#include "core/application/AndroidBackButtonService.h"
#include "core/util/SortStably.h"
#include "debug/autoplayer/AutoPlayerNode.h"
#include "engine/canvas/button.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/panels/UIPanelSettings.h"
#include "ui/widgets/buttons/PaidButton.h"

// What the buttons are called that lead out of a panel, those first that answer a question.
static constexpr std::array<std::string_view, 13> WaysOut{
    "Leave", "GiveUp", "MissOut", "Later", "Close", "Pass", "Continue", "Collect", "Claim", "Skip", "Go", "Ok", "Exit"};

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

namespace {
// Leaves what lies over the level: what has come unasked, and the questions that the bot's own deeds have raised. It
// buys nothing, and watches no film.
class AutoPlayerNode_LeavePopup : public AutoPlayerNode {
public:
    bool CanExecuteNode() override {
        const UIPanelReference* reference = _panels->FrontPanel();
        UIPanel* front = reference ? _panels->GetPanel(reference->panelID) : nullptr;
        const bool isLevel = !front || (front->PanelId() == TollmarkPanelIds::HUD &&
                                        _gameState->CurrentGameState() == GameStateTypes::MainGameplay);
        if (isLevel) front = nullptr;
        if (_front.get() != front) {
            _front = front;
            _attempts = 0;
            _seenAt = Game::current().time();
        }
        return front && !front->IsAnimating() && Game::current().time() >= _seenAt + SecondsToRead;
    }
    // The buttons in turn, and the back key where there is none. When one has raised a question, that comes first.
    void Act() override {
        const std::vector<Button*> buttons = Buttons();
        const Button* best = buttons.empty() ? nullptr : buttons.front();
        if (std::exchange(_best, best) != best) _attempts = 0;
        const size_t choice = size_t(_attempts++) % (buttons.size() + 1);
        choice < buttons.size() ? buttons[choice]->click() : _backKey->OnBackButtonUsed();
    }

private:
    static constexpr double SecondsToRead = 1;  // so that a tester sees what has come

    std::vector<Button*> Buttons() const {
        if (_front->PanelId() == TollmarkPanelIds::HUD) return {};  // one of its tabs, which the back key closes
        std::vector<Button*> buttons = _front->object().allBelow<Button>(false);
        std::erase_if(buttons, [](const Button* each) { return !each->usable() || CostsSomething(*each); });
        SortStably(buttons, RankOf);
        return buttons;
    }

    Inject<AndroidBackButtonService> _backKey;
    Inject<GameStateService> _gameState;
    Inject<TollmarkUIPanelService> _panels;
    Ref<UIPanel> _front;
    const Button* _best = nullptr;  // only compared
    int _attempts = 0;
    double _seenAt = 0;
};
}  // namespace
CONTENT(AutoPlayerNode_LeavePopup)
