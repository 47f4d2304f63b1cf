// Every panel that comes unasked opens under a finger that taps at what was there before.
#include <gtest/gtest.h>

#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "engine/input/pointer.h"
#include "engine/scene/template.h"
#include "hud/api/HudPanelIds.h"
#include "support/gallery.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

namespace {
// Taps once, so many frames after the panel has opened, and hears what that presses.
class LateTap : public Living {
public:
    LateTap(UIPanel& panel, Vec2 place, int frames) : _place(place), _framesLeft(frames) {
        on(panel.OnPanelShown, [this] { _isOpen = true; });
        on(Game::current().phase(Phase::End), &LateTap::Step);
        for (Button* each : panel.object().allBelow<Button>())
            on(each->onClick, [this, each] { pressed += each->object().name + " "; });
    }
    ~LateTap() override { end(); }

    std::string pressed;

private:
    void Step() {
        if (_isOpen && --_framesLeft == 0) Pointer::current().press(_place);
        if (_framesLeft == -2) Pointer::current().release();
    }
    Vec2 _place;
    int _framesLeft;
    bool _isOpen = false;
};

using Sample = GallerySample::Description;

std::vector<Vec2> buttonsOf(const Driver& game, PanelID panel) {
    std::vector<Vec2> places;
    const std::string path = game.find(panel).path() + "/";
    for (const SceneObject* each : game.pressables()) {
        if (each->get<Button>() && each->path().starts_with(path))
            places.push_back(each->rectangle()->toScreen(each->rectangle()->rect().center()));
    }
    return places;
}

std::vector<PanelID> panelsThatComeUnasked() {
    Game game;
    std::vector<PanelID> panels;
    for (const UIPanelReference& each : Asset<UIPanelSettings>("settings/ui/UIPanelSettings")->PanelTemplates) {
        if (each.comesUnasked && each.panelID != TollmarkPanelIds::HUD) panels.push_back(each.panelID);
    }
    return panels;
}

// One more round for each of its buttons. The first one finds them.
void tapWhileItOpens(const Sample& sample) {
    std::vector<Vec2> places;
    for (size_t round = 0; round <= places.size(); ++round) {
        Driver game(sample.player);
        game.frameSeconds = 1.0 / 60;
        {
            const int frames = 20 - int(round) * 7 % 20;
            const LateTap tap(*game.service<UIPanelService>().LoadPanel(sample.panel),
                              round ? places[round - 1] : Vec2{-1, -1}, frames);
            sample.show(game);
            game.waitFor(sample.panel);
            game.wait(1);
            EXPECT_EQ(tap.pressed, "") << frames << " frames after it has opened";
            EXPECT_TRUE(game.shows(sample.panel));
        }
        if (round == 0) places = buttonsOf(game, sample.panel);
        game.kill();
    }
    EXPECT_FALSE(places.empty());
}
}  // namespace

TEST(TheFinger, PressesNothingThatHasComeUnaskedBeforeItCouldBeSeen) {
    int panels = 0;
    for (const PanelID panel : panelsThatComeUnasked()) {
        SCOPED_TRACE(panel.ToString());
        for (const auto& [name, sample] : GallerySample::all()) {
            if (sample->panel != panel || !sample->show) continue;
            tapWhileItOpens(*sample);
            ++panels;
            break;
        }
    }
    EXPECT_GT(panels, 20);
}
