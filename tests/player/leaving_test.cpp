// Leaves panels in every possible way, including closing the window and killing the game. The save must be the same
// afterwards, whichever way was used.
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
    const char* button = nullptr;  // the button to press; if the panel has none, `deed` is called instead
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

// Tries to leave the panel this way. Returns false if the panel is still open afterwards.
bool leavesBy(const WayToLeave& way, Driver& game, PanelID panel) {
    if (way.button && press(game, panel, way.button))
        press(game, panel, "Leave");  // some popups ask for confirmation
    else if (way.deed)
        way.deed(game);
    else
        return false;
    if (!game.isRunning()) return true;
    game.wait(0.5);
    return !game.shows(panel);
}

// How a panel was left, and the saved values after the next start.
struct Left {
    const char* way;
    SavedValues values;
};

// Leaves the sample's panel in the first of these ways that works, and removes all tried ways from `ways`. Returns
// nullopt if none works.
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
    SavedValues later;  // saved values after a longer stay; those that differ here depend on the clock
    for (Ways ways = waysToLeave; !ways.empty();) {
        const auto left = leave(ways, sample);
        if (!left) break;
        std::string differences;
        for (const auto& [name, value] : expected) {
            const auto found = left->values.find(name);
            const bool isLesson = name.starts_with(".MainCampaignData.FTUE");  // tutorial progress has its own test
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
    // The first two panels cannot be left. The third, which is shown during a time skip, is covered by
    // broken_deals_test.cpp.
    constexpr PanelID others[] = {HUD, SPLASH_SCREEN, POPUP_CONSUME_TIME_SKIP_SEQUENCE};
    constexpr int statesOfAPanel = 3;  // the maximum number of samples tested per panel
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
