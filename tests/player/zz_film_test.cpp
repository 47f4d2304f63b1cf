#include <gtest/gtest.h>
#include <cstdio>
#include <unordered_map>
#include "engine/canvas/graphic.h"
#include "engine/canvas/group.h"
#include "engine/canvas/label.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "engine/world/world_view.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/WorkerFactory.h"
#include "player/greedy_player.h"
#include "presentation/camera/CameraController.h"
#include "support/driver.h"
#include "support/driver/pictures.h"
#include "ui/TollmarkPanelIds.h"

namespace {
using namespace TollmarkPanelIds;
struct Film {
    Driver& game;
    std::string name;
    int n = 0;
    bool draws = true;
    FILE* log;
    std::unordered_map<const SceneObject*, std::string> last;
    Film(Driver& g, std::string nm, double fps = 30) : game(g), name(nm) {
        game.frameSeconds = 1 / fps;
        log = std::fopen(("/tmp/motion/" + nm + ".trace").c_str(), "w");
        visitAll(false);
    }
    ~Film() { std::fclose(log); }
    void visit(SceneObject& o, bool prints, const std::string& path) {
        const auto p = o.localPosition();
        const auto s = o.localScale();
        const auto r = o.localRotation();
        char t[200];
        std::snprintf(t, 200, "%s pos %.2f %.2f %.2f sc %.3f %.3f %.3f rot %.2f %.2f %.2f",
                      o.activeInHierarchy() ? "on" : "off", p.x, p.y, p.z, s.x, s.y, s.z, r.x, r.y, r.z);
        std::string now = t;
        if (auto* g = o.get<CanvasGroup>()) now += format(" group {:.2f}", g->alpha());
        if (auto* g = o.get<Graphic>()) now += format(" col {:.2f}", g->color().a);
        if (auto* l = o.get<Label>()) now += " text " + l->text();
        std::string& before = last[&o];
        const std::string mine = path + "/" + o.name;
        if (before != now) {
            if (prints && (o.activeInHierarchy() || before.starts_with("on")))
                std::fprintf(log, "%03d %s %s\n", n, mine.c_str(), now.c_str());
            before = now;
        }
        for (SceneObject* c : o.children()) visit(*c, prints, mine);
    }
    void visitAll(bool prints) {
        for (SceneObject* r : sceneRoots()) visit(*r, prints, "");
    }
    void shot() {
        char t[64];
        std::snprintf(t, 64, "%03d", n);
        if (draws) Pictures::take(name + "_" + t);
        visitAll(true);
        ++n;
    }
    void roll(int frames) {
        for (int i = 0; i < frames; ++i) {
            game.frame();
            shot();
        }
    }
    void press(Vec2 p) {
        Pointer::current().press(p);
        roll(1);
    }
    void move(Vec2 p) {
        Pointer::current().move(p);
        roll(1);
    }
    void release() {
        Pointer::current().release();
        roll(1);
    }
    void tap(Vec2 p, int held = 2) {
        press(p);
        if (held > 1) roll(held - 1);
        release();
    }
};
[[maybe_unused]] Vec2 mid(const SceneObject& e) { return e.rectangle()->toScreen(e.rectangle()->rect().center()); }
[[maybe_unused]] Vec2 at(Driver& g, GridVector c, float up = 0.4f) {
    return g.service<CameraController>().WorldCamera->toScreen(c.ToVec3XZ() + Vec3{0, up, 0});
}
}  // namespace
TEST(ZFilm, Hire) {
    Driver game({.level = 1, .save = [](AccountData&) {}});
    game.grant(CurrencyTypes::Gold, 1e6);
    game.wait(3);
    Film f(game, "hire");
    f.shot();
    f.tap(mid(game.find(HUD, "Hire/Button")));
    f.roll(75);
}
#include "level/boxes/BoxFactory.h"
static void drag(Film& f, Vec2 from, Vec2 to, int frames = 12, int still = 6) {
    f.press(from);
    f.roll(2);
    for (int i = 1; i <= frames; ++i) {
        float s = float(i) / float(frames);
        s = s * s * (3 - 2 * s);
        f.move(lerp(from, to, s));
    }
    f.roll(still);
    f.release();
}
TEST(ZFilm, Box) {
    Driver game({.level = 1});
    game.grant(CurrencyTypes::Gold, 1e6);
    game.wait(3);
    for (int i = 0; i < 2; ++i) {
        game.tap(HUD, "Hire/Button");
        game.wait(2);
    }
    auto& boxes = game.service<BoxFactory>().Boxes();
    auto& workers = game.service<WorkerFactory>();
    for (auto& b : boxes) std::printf("box at %d %d\n", b.Pos().x, b.Pos().z);
    Film f(game, "box");
    f.shot();
    GridVector a = boxes[0].Pos(), b = boxes[1].Pos();
    f.tap(at(game, a));
    f.roll(45);
    std::printf("walk %d\n", f.n);
    for (auto& w : workers.GetWorkforce()) std::printf("worker at %d %d\n", w->Pos.x, w->Pos.z);
    Film d(game, "drag");
    GridVector from = workers.GetWorkforce()[0]->Pos;
    auto remaining = game.service<ObstacleFactory>().RemainingObstaclesByList();
    GridVector best;
    int bd = 1 << 30;
    for (auto* o : remaining) {
        auto q = o->IdPos() - from;
        if (q.sqrMagnitude() < bd) {
            bd = q.sqrMagnitude();
            best = o->IdPos();
        }
    }
    std::printf("obstacle %d %d\n", best.x, best.z);
    drag(d, at(game, from, 0.8f), at(game, best));
    std::printf("released %d\n", d.n);
    d.roll(100);
    Film o(game, "box2");
    o.tap(at(game, b));
    o.roll(40);
    for (auto& w : workers.GetWorkforce()) std::printf("worker at %d %d\n", w->Pos.x, w->Pos.z);
    Film m(game, "merge");
    drag(m, at(game, workers.GetWorkforce()[1]->Pos, 0.8f), at(game, workers.GetWorkforce()[0]->Pos));
    std::printf("released %d\n", m.n);
    m.roll(60);
}
#include "level/api/ObstacleMessages.h"
TEST(ZFilm, Break) {
    Driver game({.level = 1});
    game.grant(CurrencyTypes::Gold, 1e3);
    game.wait(3);
    for (int i = 0; i < 2; ++i) {
        game.tap(HUD, "Hire/Button");
        game.wait(2);
    }
    auto& boxes = game.service<BoxFactory>().Boxes();
    while (!boxes.empty()) {
        game.tap(boxes[0].Pos());
        game.wait(1);
    }
    auto& workers = game.service<WorkerFactory>();
    game.drag(workers.GetWorkforce()[0]->Pos, {0, 0});
    game.drag(workers.GetWorkforce()[1]->Pos, {2, 0});
    auto& gone = game.record<ObstacleDestroyedEvent>();
    Ref<ObstacleInstance> o = game.service<ObstacleFactory>().TryGetAtPosition({1, 0});
    game.frameSeconds = 1 / 30.0;
    double rate = 0, h = o->HealthLeft();
    while (o && o->HealthLeft() > std::max(0.1, rate * 20)) {
        game.frame();
        rate = std::max(rate, h - o->HealthLeft());
        h = o->HealthLeft();
    }
    std::printf("rate %g health %g\n", rate, h);
    Film f(game, "break");
    const size_t had = gone.size();
    while (gone.size() == had && f.n < 80) f.roll(1);
    std::printf("broke at %d\n", f.n);
    f.roll(40);
    Film c(game, "collect");
    c.tap(at(game, {1, 0}, 0.2f));
    c.roll(60);
}
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/small_quarry.h"
#include "level/ui/floating_views.h"
TEST(ZFilm, Building) {
    SmallQuarry game;
    game.grant(CurrencyTypes::Gold, 1e4);
    game.lookAt({2, 0, 4});
    game.wait(1);
    {
        Film f(game, "bready");
        game.service<ObstacleFactory>().DestroyObstacle(game.Building);
        f.roll(60);
    }
    auto& b = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    game.wait(1);
    {
        Film f(game, "bpopup");
        f.tap(mid(viewOver(b, "Marker")));
        f.roll(30);
    }
    game.wait(1);
    {
        Film f(game, "bstart");
        f.tap(mid(game.find(POPUP_FACTORY_ACTIVATE, "Activate")));
        f.roll(100);
    }
    game.backToLevel();
    game.wait(5);
    {
        Film f(game, "bcollect");
        f.tap(mid(*viewOver(b, "Panel").child("Income/Collect")));
        f.roll(60);
    }
    game.grant(CurrencyTypes::Gold, 1e6);
    game.wait(2);
    {
        Film f(game, "bupgrade");
        for (int i = 0; i < 3; ++i) {
            f.tap(mid(*viewOver(b, "Panel").child("Tray/Upgrade")));
            f.roll(15);
        }
        f.roll(30);
    }
    game.lookAt({2, 0, 7});
    {
        Film f(game, "gready");
        game.service<ObstacleFactory>().DestroyObstacle(game.Checkpoint);
        f.roll(60);
    }
    game.wait(1);
    {
        Film f(game, "gopen");
        f.tap(mid(viewOverGate(game, game.Checkpoint, "Marker")));
        f.roll(40);
        std::printf("activate at %d\n", f.n);
        f.tap(mid(game.find(POPUP_CHECKPOINT_ACTIVATE, "Activate")));
        f.roll(150);
    }
}

#include "level/api/ActivationMessages.h"
#include "level/api/GlobalActivationEvent.h"
#include "rewards/ui/screen/reward_screen.h"
#include "ui/panels/UIPanel.h"
TEST(ZFilm, Gate) {
    SmallQuarry game;
    game.grant(CurrencyTypes::Gold, 1e4);
    game.service<ObstacleFactory>().DestroyObstacle(game.Building);
    game.wait(1);
    publish(ActivationFromUiEvent{game.Building, ActivationObjectTypes::Factory});
    game.wait(1);
    game.backToLevel();
    game.lookAt({2, 0, 7});
    {
        Film f(game, "gready");
        game.service<ObstacleFactory>().DestroyObstacle(game.Checkpoint);
        f.roll(60);
    }
    game.wait(1);
    game.tap(viewOverGate(game, game.Checkpoint, "Marker"));
    game.tap(POPUP_CHECKPOINT_ACTIVATE, "Activate");
    game.wait(2);
    {
        Film f(game, "chest");
        const Vec2 m{270, 300};
        f.tap(m);
        f.roll(50);
        for (int i = 0; i < 3; ++i) {
            std::printf("tap at %d\n", f.n);
            f.tap(m);
            f.roll(25);
        }
    }
    for (int i = 0; i < 20 && !game.sees(POPUP_MULTIREWARDS, "Summary"); ++i) {
        game.tapScreen({270, 300});
        game.wait(0.3);
    }
    {
        Film f(game, "summary");
        f.roll(40);
    }
    for (int i = 0; i < 30; ++i) {
        Film f(game, "gopen");
        f.tap({270, 300});
        f.roll(3);
        if (!game.shows(POPUP_MULTIREWARDS) ||
            game.find(POPUP_MULTIREWARDS).get<UIPanel>()->CurrentState() != PanelStates::On) {
            f.roll(180);
            break;
        }
        game.wait(0.5);
    }
}

TEST(ZFilm, Start) {
    SmallQuarry game;
    game.grant(CurrencyTypes::Gold, 1e4);
    game.service<ObstacleFactory>().DestroyObstacle(game.Building);
    game.wait(2);
    auto& b = *game.service<IncomeGeneratorFactory>().TryGetInstanceWithID(game.Building);
    game.tap(viewOver(b, "Marker"));
    game.tap(POPUP_FACTORY_ACTIVATE, "Activate");
    game.wait(2);
    for (int i = 0; i < 40; ++i) {
        Film f(game, "bstart");
        f.tap({270, 300});
        f.roll(3);
        if (!game.shows(POPUP_MULTIREWARDS) ||
            game.find(POPUP_MULTIREWARDS).get<UIPanel>()->CurrentState() != PanelStates::On) {
            f.roll(60);
            break;
        }
        game.wait(0.5);
    }
}
TEST(ZFilm, Ui) {
    Driver game({.level = 8});
    game.grant(CurrencyTypes::Gold, 1e6);
    game.backToLevel();
    game.wait(2);
    {
        Film f(game, "settings");
        f.tap(mid(game.find(HUD, "Settings")), 3);
        f.roll(15);
    }
    game.wait(1);
    {
        Film f(game, "close");
        f.tap(mid(game.find(POPUP_SETTINGS, "Close")), 3);
        f.roll(15);
    }
    game.wait(1);
    for (const char* tab : {"Cards", "Shop", "Wumbles"}) {
        const std::string path = std::string("Tabs/") + tab;
        if (!game.canTap(HUD, path)) {
            std::printf("no %s\n", tab);
            for (auto* c : game.find(HUD, "Tabs").children()) std::printf("  %s\n", c->name.c_str());
            continue;
        }
        Film f(game, std::string("tab") + tab);
        f.tap(mid(game.find(HUD, path)), 3);
        f.roll(30);
    }
    {
        game.backToLevel();
        game.tap(HUD, "Tabs/Cards");
        game.wait(1);
        Film f(game, "tabback");
        f.tap(mid(game.find(HUD, "Tabs/Quarry")), 3);
        f.roll(20);
    }
    game.wait(1);
    {
        Film f(game, "hold");
        f.tap(mid(game.find(HUD, "Hire/Button")), 6);
        f.roll(12);
    }
}
#include "presentation/api/CelebrationMessages.h"
TEST(ZFilm, End) {
    Driver game({.level = 1});
    game.grant(CurrencyTypes::Gold, 1e9);
    GreedyPlayer player(game);
    player.leavesLevels = false;
    while (!game.service<GateFactory>().FinalGate()->ReadyToOpen() && game.time() < 3000) player.act();
    game.backToLevel();
    game.lookAt(game.service<GateFactory>().FinalGate()->IdPos().ToVec3XZ());
    game.wait(1);
    std::printf("at the end after %.0f s\n", game.time());
    game.tap(viewOverGate(game, game.service<GateFactory>().FinalGate()->IdPos(), "Marker"));
    game.waitFor(POPUP_ENDLEVEL_ACTIVATE);
    game.wait(0.5);
    Film f(game, "end");
    f.tap(mid(game.find(POPUP_ENDLEVEL_ACTIVATE, "Activate")));
    for (int i = 0; i < 600; ++i) {
        f.roll(1);
        if (game.shows(POPUP_UNCLAIMEDREWARDS) && game.canTap(POPUP_UNCLAIMEDREWARDS, "Leave")) {
            std::printf("leave at %d\n", f.n);
            f.roll(8);
            f.tap(mid(game.find(POPUP_UNCLAIMEDREWARDS, "Leave")));
        }
        if (game.shows(SPLASH_SCREEN)) {
            std::printf("splash at %d\n", f.n);
            f.roll(150);
            break;
        }
    }
    game.close();
}

#include "engine/canvas/canvas.h"
#include "engine/particles/particle_graphic.h"
#include "engine/particles/particle_system.h"
#include "level/gates/GateModel.h"
TEST(ZFilm, Last) {
    SmallQuarry game;
    game.service<ObstacleFactory>().DestroyObstacle(game.Building);
    game.service<ObstacleFactory>().DestroyObstacle(game.Checkpoint);
    game.wait(1);
    publish(ActivationFromUiEvent{game.Building, ActivationObjectTypes::Factory});
    publish(ActivationFromUiEvent{game.Checkpoint, ActivationObjectTypes::Checkpoint});
    game.wait(1);
    game.service<ObstacleFactory>().DestroyObstacle(game.FinalGate);
    game.wait(1);
    game.backToLevel();
    Film f(game, "last");
    SceneObject& gate = game.gate(game.FinalGate).Model()->object();
    publish(ActivationFromUiEvent{game.FinalGate, ActivationObjectTypes::Gate});
    for (int i = 0; i < 60; ++i) {
        f.roll(1);
        auto* l = gate.child("LastGate/Celebration/Left");
        if (i % 6 == 0)
            std::printf("%d: on %d count %d canvas %d\n", i, l->activeInHierarchy(),
                        int(l->get<ParticleSystem>()->count()),
                        int(ParticleGraphic::of(gate).object().get<Canvas>()->enabled()));
    }
    game.close();
}
#include "abilities/ability_quarry.h"
#include "minigames/mini_game_player.h"
#include "rewards/api/RewardWheelMessages.h"
#include "tutorial/pupil.h"
TEST(ZFilm, Hand) {
    Driver game({.isNew = true, .isGuided = true});
    game.wait(1);
    Film f(game, "hand");
    f.roll(130);
    game.close();
}
TEST(ZFilm, Wheel) {
    Driver game({.level = 8});
    game.backToLevel();
    publish(UIShowRewardWheelPopupEvent());
    game.wait(1.5);
    Film f(game, "wheel", 30);
    for (auto* o : game.pressables()) std::printf("%s\n", o->path().c_str());
    f.tap(mid(game.find(POPUP_REWARDWHEEL, game.canTap(POPUP_REWARDWHEEL, "FreeSpin") ? "FreeSpin" : "VideoSpin")));
    f.roll(170);
    game.close();
}

TEST(ZFilm, Board) {
    Driver game({.level = 2});
    enterMiniGame(game, "minigames/boards/Board1");
    waitForBoard(game);
    Film f(game, "board");
    holdCartAt(270);
    f.roll(110);
    game.close();
}
TEST(ZFilm, Ability) {
    AbilityQuarry game({{"Tuppet"}});
    game.frameSeconds = 1 / 30.0;
    game.merge();
    Film f(game, "ability");
    f.roll(90);
    game.close();
}
TEST(ZFilm, Lesson) {
    Driver game({.isNew = true, .isGuided = true});
    game.wait(2);
    Film f(game, "lesson");
    f.tap({270, 600});
    f.roll(45);
    f.tap({270, 600});
    f.roll(60);
    game.close();
}

TEST(ZFilm, Wrong) {
    Driver game({.level = 1});
    game.grant(CurrencyTypes::Gold, 1e6);
    game.wait(3);
    game.tap(HUD, "Hire/Button");
    game.wait(2);
    auto& boxes = game.service<BoxFactory>().Boxes();
    game.tap(boxes[0].Pos());
    game.wait(1.5);
    auto& workers = game.service<WorkerFactory>();
    GridVector from = workers.GetWorkforce()[0]->Pos;
    Film d(game, "wrong");
    drag(d, at(game, from, 0.8f), at(game, {3, 2}));
    d.roll(30);
}
#include "events/race_player.h"
#include "presentation/api/CameraMessages.h"
TEST(ZFilm, Camera) {
    Driver game({.level = 1});
    game.wait(1);
    Film f(game, "camera");
    publish(MoveCameraToPosEvent{.Pos = {0, 20}});
    f.roll(36);
    game.close();
}
TEST(ZFilm, Runner) {
    Driver game({.level = 2});
    enterMiniGame(game, "minigames/tracks/Track1");
    game.wait(3);
    Film f(game, "runner");
    f.roll(150);
    game.close();
}
