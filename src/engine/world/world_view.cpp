#include "engine/world/world_view.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <span>

#include "engine/canvas/screen.h"
#include "engine/draw/region.h"
#include "engine/draw/shader.h"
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
    RenderTarget ownBackdrop;  // behind the interface, where that is not the world's picture as it stands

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

float WorldView::detail() {
    const auto& world = Stage::current().world;
    return world ? world->detail() : clamp(0.4f + 0.6f * Screen::current().size().x / 1080, 0.7f, 1.f);
}

// What lies behind the interface, and where it has changed since the last frame.
struct Backdrop {
    const RenderTarget& picture;
    std::span<const Rect> changed;
};
static constexpr Rect everywhere[] = {Region::everywhere};

static Backdrop drawWorld(Stage& stage, const WorldView& view, int width, int height) {
    World& world = *stage.world;
    const RenderTarget& picture = world.picture();
    const bool isNew = picture.width() != width || picture.height() != height;
    const bool isDue = isNew || Screen::current().isBackgroundDue() || world.hasFront();
    if (isDue) world.draw(width, height, &WorldParticles::current());
    if (view.magnification > 1) {
        world.magnify(view.magnification, stage.ownBackdrop);
        return {stage.ownBackdrop, everywhere};
    }
    if (!isDue) return {picture, {}};
    return {picture, world.changed()};
}

static Backdrop drawBackdrop(Stage& stage, int width, int height) {
    WorldParticles::current().placeModels();
    const bool isCovered = Screen::current().isCovered(), hasView = !enabledWorldViews->empty();
    bool hasAllModels = true;
    if (Showcase::claimAllModels() || hasView) {
        if (!stage.world) {
            stage.world.emplace(stage.models, WorldView::detail());
            Shader::releaseCompiler();  // the interface has its shaders since the splash
        }
        hasAllModels = ModelView::showAll(*stage.world, isCovered);
    }
    if (stage.world) Showcase::drawAll(*stage.world);
    RenderTarget& own = stage.ownBackdrop;
    if (own.width() != width || own.height() != height) own = RenderTarget(width, height);
    if (!hasView) {
        const Color haze = stage.world ? stage.world->light.haze : Color();
        own.bind();
        glClearColor(haze.r, haze.g, haze.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        return {own, everywhere};
    }
    const WorldView& view = *enabledWorldViews->back();
    World& world = *stage.world;
    world.camera = cameraAt(view.object(), view.shownHalfHeight());
    world.light = view.light;
    world.ground = view.ground;
    if (!isCovered) return drawWorld(stage, view, width, height);
    if (hasAllModels) world.prepare(width, height);
    return {own, {}};
}

bool WorldView::drawAll(const RenderTarget& screen) {
    Stage& stage = Stage::current();
    const auto hasFront = [&stage] { return stage.world && stage.world->hasFront(); };
    const bool hadFront = hasFront();
    const Backdrop backdrop = drawBackdrop(stage, screen.width(), screen.height());
    const bool isNew = Screen::current().compose(backdrop.picture, backdrop.changed);
    if (!isNew && !hadFront && !hasFront()) return false;
    Screen::current().picture().copy(0, 0, screen.width(), screen.height(), screen, 0, 0);
    if (stage.world && !enabledWorldViews->empty()) stage.world->drawInFront(screen);
    screen.bind();
    return true;
}
