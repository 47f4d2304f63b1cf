// Each panel is left by each of its ways out, the closed window and a kill included. What the player has then, and what
// the game will still bring unasked, is the same.
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <span>

#include "core/save/SaveMessages.h"
#include "engine/canvas/screen.h"
#include "player/saved_values.h"
#include "support/driver.h"
#include "support/gallery.h"
#include "ui/panels/UIPanel.h"

namespace {
using Sample = GallerySample::Description;

struct WayToLeave {
    const char* name;
    const char* button = nullptr;  // else it is a deed
    void (*deed)(Driver& game) = nullptr;
    double seconds = 2;  // since the panel has opened
};
constexpr WayToLeave waysToLeave[] = {
    {.name = "a closed window", .deed = [](Driver& game) { game.close(); }},
    {.name = "a closed window, a little later", .deed = [](Driver& game) { game.close(); }, .seconds = 2.6},
    {.name = "a kill", .deed = [](Driver& game) { game.kill(); }},
    {.name = "the back key", .deed = [](Driver& game) { game.back(); }},
    {.name = "a tap beside it", .deed = [](Driver& game) { game.tapScreen({5, Screen::current().size().y / 2}); }},
    {.name = "its X", .button = "Close"},
    {.name = "putting it off", .button = "Later"},
    {.name = "its link", .button = "Exit"},
    {.name = "going on", .button = "Continue"},
};

bool press(Driver& game, PanelID panel, std::string_view name) {
    const std::string path = game.find(panel).path();
    for (SceneObject* button : game.pressables()) {
        if (button->name != name || !button->path().starts_with(path)) continue;
        game.tap(*button);
        return true;
    }
    return false;
}

void leave(Driver& game, PanelID panel, const WayToLeave& way) {
    if (way.deed) return way.deed(game);
    if (press(game, panel, way.button)) press(game, panel, "Leave");  // what will not come again asks once more
}

// Nothing when that way does not lead out.
std::optional<SavedValues> leaveBy(const WayToLeave& way, const Sample& sample) {
    Driver game(sample.player);
    if (sample.show) sample.show(game);
    game.waitFor(sample.panel);
    publish(SaveGameEvent{.ForceSave = true, .Source = "What the sample has changed"});
    game.wait(way.seconds);
    leave(game, sample.panel, way);
    if (game.isRunning()) {
        game.wait(0.5);
        if (game.shows(sample.panel)) {
            game.kill();
            return {};
        }
        game.backToLevel();
        game.close();
    }
    game.start();
    game.backToLevel();
    SavedValues left = savedValues(game);
    game.kill();
    return left;
}

class LongLeaving : public testing::TestWithParam<std::string> {};

TEST_P(LongLeaving, HasTheSameConsequencesInEachWay) {
    const Sample& sample = *GallerySample::all().at(GetParam());
    const SavedValues expected = *leaveBy(waysToLeave[0], sample), later = *leaveBy(waysToLeave[1], sample);
    for (const WayToLeave& way : std::span(waysToLeave).subspan(2)) {
        SCOPED_TRACE(way.name);
        const std::optional<SavedValues> found = leaveBy(way, sample);
        if (!found) continue;
        for (const auto& [name, value] : expected) {
            const auto same = found->find(name), control = later.find(name);
            const bool followsTheClock = control == later.end() || control->second != value;
            const bool isLesson = name.starts_with(".MainCampaignData.FTUE");  // they have a test of their own
            if (!followsTheClock && !isLesson)
                EXPECT_EQ(same == found->end() ? "nothing" : same->second, value) << name;
        }
    }
}

std::vector<std::string> namesOfSamples() {
    std::vector<std::string> names;
    for (const auto& [name, sample] : GallerySample::all()) {
        if (!sample->stays) names.push_back(name);
    }
    return names;
}
INSTANTIATE_TEST_SUITE_P(, LongLeaving, testing::ValuesIn(namesOfSamples()),
                         [](const auto& test) { return test.param; });
}  // namespace
