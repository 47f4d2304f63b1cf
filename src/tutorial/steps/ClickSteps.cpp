// Tutorial steps that wait, usually until the player presses, taps, closes or picks up something.
#include "tutorial/steps/ClickSteps.h"

#include <algorithm>
#include <deque>
#include <tuple>

#include "core/save/CurrencyMessages.h"
#include "engine/base/log.h"
#include "engine/canvas/back_key.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/raised_element.h"
#include "engine/canvas/scroll_view.h"
#include "engine/input/pointer.h"
#include "events/api/EventsPanelIds.h"
#include "events/ui/battlepass/BattlePassPopup.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelObjectRequests.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "rewards/api/GrantMessages.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/CalmConditions.h"
#include "tutorial/overlay/PNL_FTUEDarkenator.h"
#include "tutorial/overlay/PNL_FTUE_Dialogue.h"
#include "tutorial/targets/LevelChoices.h"
#include "ui/TollmarkUIPanelService.h"

namespace {
// Disables scrolling of the list around an element while this object exists.
class StillList {
public:
    explicit StillList(const SceneObject& element) : _list(element.getAbove<ScrollView>()) {
        if (_list && !_list->enabled()) _list = nullptr;  // another StillList has disabled it, and will enable it again
        if (_list) _list->setEnabled(false);
    }
    ~StillList() {
        if (_list) _list->setEnabled(true);
    }

private:
    Ref<ScrollView> _list;
};
}  // namespace

std::string FTUEStep_WaitClickButton::GetFriendlyDisplayName() const {
    return FTUEStep::GetFriendlyDisplayName() + " - " + TargetsHandler.GetFriendlyDisplayName();
}

Task<> FTUEStep_WaitClickButton::Run() {
    static constexpr double longestHiding = 1;
    _element = NeedTargetRectangle();
    if (!_element) co_return;
    SceneObject& target = _element->object();
    const std::vector<Button*> buttons =
        target.get<Button>() ? std::vector{target.get<Button>()} : target.allBelow<Button>();
    if (buttons.empty()) {
        logError("{} requires a darkenator target with a Button component", LogPrefix());
        co_return;
    }
    _buttons.assign(buttons.begin(), buttons.end());
    _buttonClicked = false;
    const LivingObject listening;
    for (Button* button : buttons) button->onClick.add({lifeOf(listening), [this] { _buttonClicked = true; }});

    const StillList still(target);
    std::optional<RaisedElement> raised;
    if (_temporarilyCopyOntoDarkenator) {
        const PNL_FTUEDarkenator& overlay = PNL_FTUEDarkenator::Of(*_panelService);
        raised.emplace(target, overlay.OwnCanvas(), overlay.DarkenatorTargetCanvasSortingOrder());
    }
    const auto isShown = [](const Ref<Button>& button) { return button && button->running(); };
    for (WaitForSeconds hiding(longestHiding); !_buttonClicked && _element; co_await nextFrame()) {
        // A press that the game ignores must not complete the step.
        if (raised) raised->setTakesPresses(ButtonsAreHeard() && !LiesUnderAPopup());
        if (std::ranges::any_of(_buttons, isShown)) {
            hiding = WaitForSeconds(longestHiding);
        } else if (hiding.over()) {
            logWarning(
                "[{}]: Target Button is turned off. Can't be clicked causing a soft locked state. Moving on to the "
                "next step. May cause Undefined behaviour.",
                ClassName());
            break;
        }
    }
}

// Returns whether the game currently reacts to the button. Popups and screens block touches on the level, but not on
// their own buttons.
bool FTUEStep_WaitClickButton::ButtonsAreHeard() const {
    const GameStateTypes state = ServiceUtilities::GetServiceItem<GameStateService>().CurrentGameState();
    const UIPanel* panel = _element->object().getAbove<UIPanel>();
    const bool isInPopup = panel && panel->PanelId() != TollmarkPanelIds::HUD;
    return InputService::CanTap(isInPopup || state != GameStateTypes::MainGameplay);
}

bool FTUEStep_WaitClickButton::LiesUnderAPopup() const {
    using namespace TollmarkPanelIds;
    const auto orderOf = [](const UIPanel* panel) { return panel ? panel->object().get<Canvas>()->order() : 0; };
    const int own = orderOf(_element->object().getAbove<UIPanel>());
    return std::ranges::any_of(_panelService->ActivePanels(), [&](PanelID id) {
        return id != HUD && id != FTUE_DARKENATOR && id != FTUE_DIALOGUE && orderOf(_panelService->GetPanel(id)) > own;
    });
}

const char* FTUEStep_WaitClickButton::Hindrance() {
    if (!_element) return "its button is gone";
    if (LiesUnderAPopup()) return "a popup has come up";
    const Vec2 middle = _element->toScreen(_element->rect().center());
    if (!IsOnScreen(middle)) return "its button is off the screen";
    if (std::ranges::none_of(_buttons, [](const Ref<Button>& button) { return button && button->usable(); }))
        return "its button is disabled";
    for (const SceneObject* touched = touchedAt(middle); touched; touched = touched->parent()) {
        if (touched == &_element->object()) return nullptr;
    }
    return "its button is covered";
}

Task<> FTUEStep_WaitTapScreen::Run() {
    PNL_FTUEDarkenator& overlay = PNL_FTUEDarkenator::Of(*_panelService);
    std::deque<StillList> lists;
    std::deque<RaisedElement> raised;
    for (const auto& target : TargetsHandler.Targets) {
        const Rectangle* element = target->GetTargetRectangle();
        if (!element) continue;
        lists.emplace_back(element->object());
        const int order = overlay.DarkenatorTargetCanvasSortingOrder() - int(raised.size());
        raised.emplace_back(element->object(), overlay.OwnCanvas(), order).setTakesPresses(false);
    }
    // Gives the player time to read the line: waits for a second without a tap, but not longer than `longest`.
    WaitForSeconds longest(2.5);
    for (WaitForSeconds calm(1); !calm.over() && !longest.over(); co_await nextFrame()) {
        if (Pointer::current().pressed()) calm = WaitForSeconds(1);
    }
    if (auto* dialogue = _panelService->GetPanel<PNL_FTUE_Dialogue>()) dialogue->ShowTapToGoOn();
    co_await until([] { return Pointer::current().pressed(); });
    co_await nextFrame();  // the level must not react to this tap
}

namespace {
// Waits, so that the player can see the result of their action. If an invisible overlay blocks touches, a tap skips the
// wait.
class FTUEStep_WaitSeconds : public FTUEStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return format("{} - Wait {:g}(s)", FTUEStep::GetFriendlyDisplayName(), _waitSeconds);
    }
    Task<> Run() override {
        const PNL_FTUEDarkenator& overlay = PNL_FTUEDarkenator::Of(*_panelService);
        for (WaitForSeconds left(_waitSeconds); !left.over(); co_await nextFrame()) {
            if (overlay.BlocksUnseen() && Pointer::current().pressed()) break;
        }
    }

    float _waitSeconds = 0.5f;
};

// Suggests what the player could do next, without forcing them. Touches work as usual. After the first half second, any
// touch also ends the step.
class FTUEStep_Suggest : public FTUEStep {
protected:
    Task<> Run() override {
        static constexpr double atLeast = 0.5, atMost = 10;  // seconds; short, because a running section delays saves
        const auto place = [this] {
            return std::tuple(_panelService->FrontPanel(), _panelService->GetHudActivePanel(),
                              BackKeyCatcher::anyRuns());
        };
        const auto begin = place();
        co_await seconds(atLeast);
        for (WaitForSeconds limit(atMost); !limit.over() && place() == begin; co_await nextFrame()) {
            if (Pointer::current().pressed()) break;
        }
    }
};

// Waits until its target exists, so that the next step can point at it.
class FTUEStep_WaitForTarget : public FTUEStep {
protected:
    Task<> Run() override {
        FTUETarget* target = NeedTarget();
        if (target) co_await WaitFor("its target", [target] { return target->GetTargetObject(); });
    }
};

// Waits until the player has closed everything that covers the level. The step's overlay must let touches through.
class FTUEStep_WaitUntilPlayerIsNotNavigatingUI : public FTUEStep {
protected:
    Task<> Run() override {
        while (!_uiNavigationFTUECondition.HaveConditionsBeenMet()) co_await nextFrame();
    }
    const char* Hindrance() override {
        if (!_panelService->ActivePanels().Contains(TollmarkPanelIds::POPUP_BATTLEPASS_MAIN)) return nullptr;
        const auto* pass = _panelService->GetPanel<BattlePassPopup>();
        return pass && pass->IsInTutorial() ? "the pass is open, and cannot be closed" : nullptr;
    }

private:
    FTUECondition_PlayerIsNotNavigatingUI _uiNavigationFTUECondition;
};

// Waits until the player taps an obstacle that workers are digging at. The tap usually opens the inventory.
class FTUEStep_WaitTapObstacle : public FTUEStep_WaitForEvent<ObstacleTappedEvent> {
public:
    FTUEStep_WaitTapObstacle() { _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::Obstacles; }

protected:
    bool HasEventMetConditions(const ObstacleTappedEvent& tap) const override {
        const ObstacleInstance* obstacle = _obstacles->TryGetAtPosition(tap.IdPos);
        return obstacle && obstacle->IsBeingAttacked();
    }
    const char* Hindrance() override { return HindranceToTouch(TargetsHandler.FirstTarget()); }

private:
    InjectFromLevel<ObstacleFactory> _obstacles;
};

class FTUEStep_WaitUntilPlayerCollectsMagicChestReward : public FTUEStep_WaitForEvent<GrantChestEvent> {
public:
    FTUEStep_WaitUntilPlayerCollectsMagicChestReward() {
        _worldSpaceTouchableTypes = WorldSpaceTouchableTypes::Chest | WorldSpaceTouchableTypes::MagicChests;
    }
    // If there is no magic chest, the player has already opened it.
    bool IsPossibleToComplete() const override { return FindMagicChest(*_chests); }

protected:
    bool HasEventMetConditions(const GrantChestEvent& grant) const override {
        return grant.CollectionMethod == ChestCollectionMethodTypes::FromGround;
    }
    const char* Hindrance() override { return HindranceToTouch(TargetsHandler.FirstTarget()); }
    InjectFromLevel<LevelChestFactory> _chests;
};

class FTUEStep_WaitUntilPlayerCollectsObstacleReward : public FTUEStep_WaitForEvent<GrantCurrencyEvent> {
public:
    FTUEStep_WaitUntilPlayerCollectsObstacleReward() { _worldSpaceTouchableTypes = InTheLight; }

protected:
    bool IsPossibleToComplete() const override { return _pickups->TotalLevelCurrenciesCount() > 0; }
    bool HasEventMetConditions(const GrantCurrencyEvent& grant) const override {
        return grant.CollectionMethod == CollectionMethodTypes::FromGround;
    }
    const char* Hindrance() override { return HindranceToTouch(TargetsHandler.FirstTarget()); }

private:
    InjectFromLevel<LevelCurrencyFactory> _pickups;
};

class FTUEStep_WaitUntilBattlePassScrollIsDone : public FTUEStep {
protected:
    Task<> Run() override {
        co_await nextFrame();
        co_await WaitFor("the battle pass", [this] {
            const auto* pass = _panelService->GetPanel<BattlePassPopup>();
            return pass && !pass->IsPlayingScrollAnim();
        });
    }
};
}  // namespace

CONTENT(FTUEStep_WaitClickButton, BASE(FTUEStep), _temporarilyCopyOntoDarkenator)
CONTENT(FTUEStep_WaitTapScreen, BASE(FTUEStep))
CONTENT(FTUEStep_WaitSeconds, BASE(FTUEStep), _waitSeconds)
CONTENT(FTUEStep_Suggest, BASE(FTUEStep))
CONTENT(FTUEStep_WaitForTarget, BASE(FTUEStep))
CONTENT(FTUEStep_WaitUntilPlayerIsNotNavigatingUI, BASE(FTUEStep))
CONTENT(FTUEStep_WaitTapObstacle, BASE(FTUEStep))
CONTENT(FTUEStep_WaitUntilPlayerCollectsMagicChestReward, BASE(FTUEStep))
CONTENT(FTUEStep_WaitUntilPlayerCollectsObstacleReward, BASE(FTUEStep))
CONTENT(FTUEStep_WaitUntilBattlePassScrollIsDone, BASE(FTUEStep))
