#include "engine/world/world_view.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>

#include "engine/canvas/screen.h"
#include "engine/particles/world_particles.h"
#include "engine/world/model_view.h"
#include "engine/world/models/library.h"
#include "engine/world/showcase.h"
#include "engine/world/world.h"

CONTENT(WorldView, light, ground, halfHeight, halfWidth)

// The world of a game. What draws is made when something is drawn for the first time.
struct Stage {
    ModelLibrary models;
    std::optional<World> world;
    double drawnAt = 0;

    // Behind a veil the world is hardly seen: there it is drawn ten times a second.
    bool isDue() const {
        return !Screen::current().isVeiled() || Game::current().realTime() - drawnAt > 0.095 || !world ||
               world->hasFront();
    }

    static Stage& current() {
        static PerGame<std::shared_ptr<Stage>> stage;
        if (!*stage) stage = std::make_shared<Stage>();
        return **stage;
    }
};

ModelLibrary& modelLibrary() { return Stage::current().models; }

static PerGame<std::vector<WorldView*>> enabledWorldViews;

void WorldView::OnEnable() { enabledWorldViews->push_back(this); }
void WorldView::OnDisable() { std::erase(*enabledWorldViews, this); }

// Where a camera at an object's place looks, told by the point of the ground in the middle of its picture.
static Camera cameraAt(const SceneObject& object, float halfHeight) {
    static constexpr float degrees = 57.2957795f;
    const Vec3 place = object.position(), forward = object.rotation() * Vec3{0, 0, 1};
    Camera camera;
    camera.tilt = clamp(std::asin(clamp(-forward.y, -1.f, 1.f)) * degrees, 10.f, 89.f);
    camera.column = place.x;
    camera.row = place.z + place.y / std::tan(camera.tilt / degrees);
    camera.halfHeight = halfHeight;
    return camera;
}

float WorldView::shownHalfHeight() const {
    const Vec2 window = Screen::current().size();
    return std::max(halfHeight, halfWidth * window.y / window.x);
}

View WorldView::view() const {
    const Vec2 size = Screen::current().size();
    return View(cameraAt(object(), shownHalfHeight() / magnification), int(size.x), int(size.y));
}

Vec2 WorldView::toScreen(Vec3 place) const { return view().toScreen(otherSpace(place)); }

Ray WorldView::ray(Vec2 screenPoint) const {
    Ray ray = view().ray(screenPoint);
    ray = {otherSpace(ray.origin), otherSpace(ray.direction)};
    ray.origin += ray.direction * dot(object().position() - ray.origin, ray.direction);
    return ray;
}

void WorldView::LateUpdate() {
    if (this != enabledWorldViews->back()) return;
    const View now = view();
    const Vec3 up = now.up * now.scale;
    Screen::current().setView({{now.scale, 0, 0}, {0, up.y, 0}, {0, -up.z, 0}, {now.center.x, now.center.y, 0}});
}

void WorldView::drawInFront(const RenderTarget& screen) {
    Stage& stage = Stage::current();
    if (stage.world && !enabledWorldViews->empty()) stage.world->drawInFront(screen);
}

float WorldView::detail() {
    const auto& world = Stage::current().world;
    return world ? world->detail() : clamp(0.4f + 0.6f * Screen::current().size().x / 1080, 0.7f, 1.f);
}

static void magnify(const RenderTarget& picture, float factor, const RenderTarget& screen) {
    const int width = screen.width(), height = screen.height();
    const float margin = (1 - 1 / factor) / 2;
    const int left = int(std::lround(float(width) * margin)), bottom = int(std::lround(float(height) * margin));
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.id());
    glBlitFramebuffer(left, bottom, width - left, height - bottom, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    screen.bind();
}

void WorldView::draw(const RenderTarget& screen) {
    Stage& stage = Stage::current();
    const bool isCovered = Screen::current().isCovered();
    bool hasAllModels = true;
    if (Showcase::claimAllModels() || !enabledWorldViews->empty()) {
        if (!stage.world) stage.world.emplace(stage.models, detail());
        hasAllModels = ModelView::showAll(*stage.world, isCovered);
    }
    if (stage.world) Showcase::drawAll(*stage.world);
    if (enabledWorldViews->empty()) {
        const Color haze = stage.world ? stage.world->light.haze : Color();
        screen.bind();
        glClearColor(haze.r, haze.g, haze.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        return;
    }
    const WorldView& view = *enabledWorldViews->back();
    World& world = *stage.world;
    world.camera = cameraAt(view.object(), view.shownHalfHeight());
    world.light = view.light;
    world.ground = view.ground;
    if (isCovered) {
        if (hasAllModels) world.prepare(screen.width(), screen.height());
        return screen.bind();
    }
    const RenderTarget& picture = world.picture();
    if (stage.isDue() || picture.width() != screen.width() || picture.height() != screen.height()) {
        world.draw(screen.width(), screen.height(), &WorldParticles::current());
        stage.drawnAt = Game::current().realTime();
    }
    if (view.magnification > 1)
        magnify(picture, view.magnification, screen);
    else
        picture.copy(0, 0, picture.width(), picture.height(), screen, 0, 0);
    screen.bind();
}

bool WorldView::drawAll(const RenderTarget& screen) {
    const Stage& stage = Stage::current();
    if (!stage.isDue() && !Showcase::isAnyEnabled() && !Screen::current().isChanged()) return false;
    draw(screen);
    Screen::current().draw(screen);
    drawInFront(screen);
    return true;
}
