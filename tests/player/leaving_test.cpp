// Each panel is left by each of its ways out, the closed window and a kill included. What the player has then, and what
// the game will still bring unasked, is the same.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <optional>
#include <span>

#include "app/api/AppPanelIds.h"
#include "core/save/SaveMessages.h"
#include "engine/base/format.h"
#include "engine/canvas/screen.h"
#include "hud/api/HudPanelIds.h"
#include "player/saved_values.h"
#include "rewards/api/RewardsPanelIds.h"
#include "support/driver.h"
#include "support/gallery.h"
#include "ui/panels/UIPanel.h"

namespace {
using Sample = GallerySample::Description;

struct WayToLeave {
    const char* name;
    const char* button = nullptr;  // where the panel has it; else the deed
    void (*deed)(Driver& game) = nullptr;
};
constexpr WayToLeave closedWindow{.name = "a closed window", .deed = [](Driver& game) { game.close(); }};
constexpr WayToLeave waysToLeave[] = {
    {.name = "a kill", .deed = [](Driver& game) { game.kill(); }},
    {.name = "its X, or the back key", .button = "Close", .deed = [](Driver& game) { game.back(); }},
    {.name = "putting it off", .button = "Later"},
    {.name = "its link", .button = "Exit"},
    {.name = "going on", .button = "Continue"},
    {.name = "a tap beside it", .deed = [](Driver& game) { game.tapScreen({5, Screen::current().size().y / 2}); }},
};
using Ways = std::span<const WayToLeave>;

bool press(Driver& game, PanelID panel, std::string_view name) {
    const std::string path = game.find(panel).path();
    for (SceneObject* button : game.pressables()) {
        if (button->name != name || !button->path().starts_with(path)) continue;
        game.tap(*button);
        return true;
    }
    return false;
}

// False when that way does not lead out.
bool leavesBy(const WayToLeave& way, Driver& game, PanelID panel) {
    if (way.button && press(game, panel, way.button))
        press(game, panel, "Leave");  // what will not come again asks once more
    else if (way.deed)
        way.deed(game);
    else
        return false;
    if (!game.isRunning()) return true;
    game.wait(0.5);
    return !game.shows(panel);
}

// Takes the first of these ways that leads out, and returns what the player has after the next start.
struct Left {
    const char* way;
    SavedValues values;
};
std::optional<Left> leave(Ways& ways, const Sample& sample, double secondsInPanel = 2) {
    Driver game(sample.player);
    if (sample.show) sample.show(game);
    game.waitFor(sample.panel);
    publish(SaveGameEvent{.ForceSave = true, .Source = "What the sample has changed"});
    game.wait(secondsInPanel);
    while (!ways.empty()) {
        const WayToLeave& way = ways.front();
        ways = ways.subspan(1);
        if (!leavesBy(way, game, sample.panel)) continue;
        if (game.isRunning()) {
            game.backToLevel();
            game.close();
        }
        game.start();
        game.backToLevel();
        Left left{way.name, savedValues(game)};
        game.kill();
        return left;
    }
    game.kill();
    return {};
}
SavedValues closeWindow(const Sample& sample, double secondsInPanel = 2) {
    Ways only(&closedWindow, 1);
    return leave(only, sample, secondsInPanel)->values;
}

class LongLeaving : public testing::TestWithParam<std::string> {};

TEST_P(LongLeaving, HasTheSameConsequencesInEachWay) {
    const Sample& sample = *GallerySample::all().at(GetParam());
    const SavedValues expected = closeWindow(sample);
    SavedValues later;  // what differs there only follows the clock
    for (Ways ways = waysToLeave; !ways.empty();) {
        const auto left = leave(ways, sample);
        if (!left) break;
        std::string differences;
        for (const auto& [name, value] : expected) {
            const auto found = left->values.find(name);
            const bool isLesson = name.starts_with(".MainCampaignData.FTUE");  // they have a test of their own
            if (isLesson || (found != left->values.end() && found->second == value)) continue;
            if (later.empty()) later = closeWindow(sample, 5);
            const auto control = later.find(name);
            if (control == later.end() || control->second != value) continue;
            differences +=
                format("\n{}: {} in place of {}", name, found == left->values.end() ? "nothing" : found->second, value);
        }
        EXPECT_EQ(differences.substr(0, 1000), "") << "after " << left->way;
    }
}

std::vector<std::string> namesOfSamples() {
    using namespace TollmarkPanelIds;
    // Nobody leaves the first two, and a time skip that is killed halfway has a row among the broken deals.
    constexpr PanelID others[] = {HUD, SPLASH_SCREEN, POPUP_CONSUME_TIME_SKIP_SEQUENCE};
    constexpr int statesOfAPanel = 3;  // are enough
    std::vector<std::string> names;
    std::map<std::string, int> states;
    for (const auto& [name, sample] : GallerySample::all()) {
        if (!sample->stays && !std::ranges::count(others, sample->panel) &&
            ++states[sample->panel.ToString()] <= statesOfAPanel)
            names.push_back(name);
    }
    return names;
}
INSTANTIATE_TEST_SUITE_P(, LongLeaving, testing::ValuesIn(namesOfSamples()),
                         [](const auto& test) { return test.param; });
}  // namespace
