// Popups that open by themselves while the player is tapping must ignore taps that were aimed at what was there before.
#include <gtest/gtest.h>

#include <set>

#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/scene/prefab.h"
#include "hud/api/HudPanelIds.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Records which buttons of a panel are pressed.
class Witness : public LivingObject {
public:
    explicit Witness(const UIPanel& panel) {
        for (Button* each : panel.object().allBelow<Button>())
            on(each->onClick, [this, each] { pressed += each->object().name + " "; });
    }
    ~Witness() override { end(); }
    std::string pressed;
};

std::vector<Vec2> buttonsOf(const Driver& game, const UIPanel& panel) {
    std::vector<Vec2> places;
    for (const SceneObject* each : game.pressables()) {
        if (each->get<Button>() && each->getAbove<UIPanel>() == &panel)
            places.push_back(each->rectangle()->toScreen(each->rectangle()->rect().center()));
    }
    return places;
}

// Taps the panel's buttons one by one, each time 1 to 20 frames after the panel has opened. Returns whether the panel
// has any buttons.
bool tapWhileItOpens(const GallerySample::Description& sample) {
    Driver game(sample.player);
    game.frameSeconds = 1.0 / 60;
    sample.show(game);
    const UIPanel& panel = game.waitFor(sample.panel);
    game.wait(1);
    const std::vector<Vec2> places = buttonsOf(game, panel);
    {
        const Witness witness(panel);
        auto& panels = game.service<UIPanelService>();
        int frames = 20;
        for (const Vec2 place : places) {
            panels.Hide(sample.panel);
            game.wait(1.5);
            if (game.shows(sample.panel)) break;  // the panel has reopened by itself
            panels.ShowUnasked([&] { panels.Show(sample.panel); });
            for (int i = 0; i < frames; ++i) game.frame();
            game.tapScreen(place);
            game.wait(0.5);
            EXPECT_EQ(witness.pressed, "") << frames << " frames after it has opened";
            if (!game.shows(sample.panel)) break;
            frames = (frames + 12) % 20 + 1;
        }
    }
    game.kill();
    return !places.empty();
}
}  // namespace

TEST(TheFinger, PressesNothingThatHasComeUnaskedBeforeItCouldBeSeen) {
    std::set<std::string> tried;
    int withButtons = 0;
    for (const auto& [name, sample] : GallerySample::all()) {
        const std::string panel = sample->panel.ToString();
        const bool isPopup = panel.starts_with("Popups/") || panel.starts_with("MagicWumbles/");
        if (!isPopup || !sample->show || !tried.insert(panel).second) continue;
        SCOPED_TRACE(panel);
        withButtons += tapWhileItOpens(*sample);
    }
    EXPECT_GT(withButtons, 50);
}
