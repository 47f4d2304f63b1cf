// The parts of Driver that return to the level and check for errors.
#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "app/api/AppPanelIds.h"
#include "core/application/ApplicationService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/time/TimeService.h"
#include "engine/base/error.h"
#include "engine/canvas/back_key.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "hud/api/HudPanelIds.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/InputService.h"
#include "support/driver/parts.h"
#include "support/driver/pictures.h"
#include "ui/NewsScheduler.h"
#include "ui/panels/UIPanelService.h"

namespace {
constexpr double longestWayBack = 180;  // seconds; may include a whole mini-game
constexpr size_t stepsTold = 12;

std::map<std::string, void (*)(Driver&)>& waysOut() {
    static std::map<std::string, void (*)(Driver&)> all;
    return all;
}

bool namesAWayOut(const SceneObject* button) {
    for (const char* word : {"Close", "Continue", "Collect", "Claim", "Skip", "Ok"}) {
        if (button->name.starts_with(word)) return true;
    }
    return false;
}
}  // namespace

WayOut::WayOut(PanelID panel, void (*step)(Driver&)) { waysOut()[panel.ToString()] = step; }

void LoggedErrors::hear(const LogEntry& entry) {
    if (!entry.isError()) return;
    const std::lock_guard lock(_mutex);
    _all.emplace_back(entry.text);
}

std::vector<std::string> LoggedErrors::all() const {
    const std::lock_guard lock(_mutex);
    return _all;
}

void Driver::expectError(std::string part) { _lasting->expectedErrors.push_back(std::move(part)); }

std::vector<std::string> Driver::unexpectedErrors() const {
    std::vector<std::string> errors = _lasting->errors.all();
    for (const std::string& part : _lasting->expectedErrors)
        std::erase_if(errors, [&](const std::string& error) { return error.find(part) != error.npos; });
    // Tests can force more saves than the backend's rate limit allows. The uploads are then delayed, which is harmless.
    std::erase_if(errors, [](const std::string& error) { return error.find("call rate exceeded") != error.npos; });
    errors.erase(std::ranges::unique(errors).begin(), errors.end());
    return errors;
}

void Driver::note(std::string step) {
    std::vector<std::string>& steps = _lasting->lastSteps;
    if (steps.size() == stepsTold) steps.erase(steps.begin());
    steps.push_back(format("{:7.2f} s  {}", time(), step));
}

void Driver::fail(const std::string& what) const {
    std::string text = what;
    if (const auto* panels = _program ? ServiceUtilities::TryGetServiceItem<UIPanelService>() : nullptr) {
        text += "\nShown:";
        for (PanelID id : panels->ActivePanels()) text += " " + id.ToString();
        Pictures::take("failure");
    }
    text += "\nThe last steps:";
    for (const std::string& step : _lasting->lastSteps) text += "\n" + step;
    throw Error(text);
}

std::string Driver::whatIsHeld() const {
    const auto& panels = service<UIPanelService>();
    const GameStateTypes state = service<GameStateService>().CurrentGameState();
    std::string held;
    const auto check = [&](bool isHeld, std::string_view name) {
        if (isHeld) held += format("{}{}", held.empty() ? "" : ", ", name);
    };
    for (PanelID id : panels.ActivePanels())
        check(id != TollmarkPanelIds::HUD && isInTheWay(id), "the panel " + id.ToString());
    check(!shows(TollmarkPanelIds::HUD), "no HUD");
    check(BackKeyCatcher::anyRuns(), "a dialog");
    // The splash screen may still be fading out when play starts.
    const bool isStarting = panels.PanelIsActive(TollmarkPanelIds::SPLASH_SCREEN);
    check(panels.PanelsAnimating() && !isStarting, "a panel that comes or goes");
    if (state != GameStateTypes::MainGameplay) check(true, format("the game state {}", enumName(state)));
    check(*InputService::BlockTouchInputs > 0, "a touch block");
    check(*InputService::BlockButtonInputs > 0, "a button block");
    check(InputService::AllowedTouchableTypes() != WorldSpaceTouchableTypes::All, "a limit to what can be touched");
    check(bool(*InputService::PriorityTouchable), "one thing that alone can be touched");
    check(*InputService::BlockMapScroll > 0, "a block of scrolling");
    check(ApplicationService::BlockApplicationChanges, "a block of application changes");
    check(!service<TimeService>().LevelClockRuns(), "a stopped level clock");
    check(Game::current().timeScale != 1, "a time scale");
    return held;
}

// This may take some minutes of game time, because sales popups only appear minutes apart.
void Driver::getTo(PanelID popup) {
    for (int attempt = 0; topPanel() != popup; ++attempt) {
        if (attempt > 1000) fail(format("{} never came", popup.ToString()));
        const double usual = std::exchange(frameSeconds, 0.2);
        wait(1);
        frameSeconds = usual;
        if (!shows(popup) && !whatIsHeld().empty()) tryToLeave(attempt);
        playOn();
    }
}

// Uses the panel's WayOut if there is one. Otherwise, tries the back key, and then taps the panel's buttons in turn,
// starting with those whose names suggest a way out, such as "Close". If there are no buttons, taps the middle of the
// screen.
void Driver::tryToLeave(int attempt) {
    if (BackKeyCatcher::anyRuns() && attempt % 4 == 3) return back();  // a dialog may cover the panel
    const PanelID top = topPanel();
    if (const auto way = waysOut().find(top.ToString()); way != waysOut().end()) return way->second(*this);
    const bool isLevel = service<GameStateService>().CurrentGameState() == GameStateTypes::MainGameplay;
    if (top == TollmarkPanelIds::HUD && isLevel) return;  // the back key would ask whether to quit
    if (attempt % 4 == 0 || !top || top == TollmarkPanelIds::HUD) return back();
    std::vector<SceneObject*> buttons = pressables();
    const UIPanel* panel = service<UIPanelService>().GetPanel(top);
    std::erase_if(buttons, [&](SceneObject* button) { return button->getAbove<UIPanel>() != panel; });
    if (attempt < 12 && std::ranges::any_of(buttons, namesAWayOut)) std::erase_if(buttons, std::not_fn(namesAWayOut));
    if (buttons.empty()) return tapScreen(Screen::current().size() / 2);
    SceneObject& button = *buttons[size_t(attempt - attempt / 4 - 1) % buttons.size()];
    note("tap " + button.path());
    tapScreen(button.rectangle()->toScreen(button.rectangle()->rect().center()));
}

bool Driver::takesSaves() {
    if (service<PlayerDataService>().BlockSaving()) return true;  // saving is disabled on purpose
    const DateTime before = account().SaveVersion->LastSaved;
    frame();
    publish(SaveGameEvent{.Source = "Driver"});
    return account().SaveVersion->LastSaved != before;
}

void Driver::backToLevel() {
    Pointer::current().release();
    PanelID top;
    int attempt = 0, waits = 0;
    for (const double end = time() + longestWayBack; !wantsToQuit(); wait(0.4)) {
        std::string held = whatIsHeld();
        if (held.empty()) {
            if (!takesSaves()) held = "a save lock";
            if (service<NewsScheduler>().IsGreetingWaiting()) held = "a greeting";
            if (held.empty() && whatIsHeld().empty()) return;
        }
        if (time() >= end) fail("There is no way back to the level. Left over: " + held);
        if (held == "a greeting" && ++waits % 10) continue;  // a touch would delay the greeting
        if (topPanel() != top) attempt = 0;
        top = topPanel();
        tryToLeave(attempt++);
    }
}

void Driver::checkTheEnd() {
    interruptAt = 1e18;
    try {
        if (_program) backToLevel();
    } catch (const std::exception& error) {
        ADD_FAILURE() << error.what();
    }
    const std::vector<std::string> errors = _lasting->errors.all();
    for (const std::string& part : _lasting->expectedErrors) {
        const auto hasPart = [&](const std::string& error) { return error.find(part) != error.npos; };
        if (std::ranges::none_of(errors, hasPart))
            ADD_FAILURE() << "This error was expected and did not come: " << part;
    }
}
