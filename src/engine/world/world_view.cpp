#include "engine/world/world_view.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <optional>
#include <span>
#include <utility>

#include "engine/base/one_per_game.h"
#include "engine/base/parallel_for.h"
#include "engine/canvas/backdrop.h"
#include "engine/canvas/screen.h"
#include "engine/draw/graphics_capabilities.h"
#include "engine/draw/shader.h"
#include "engine/particles/world_particle_painter.h"
#include "engine/world/dynamic_resolution.h"
#include "engine/world/model_view.h"
#include "engine/world/models/library.h"
#include "engine/world/showcase.h"
#include "engine/world/world.h"

CONTENT(WorldView, light, ground, halfHeight, halfWidth)

namespace {
// The backdrop while the world is magnified, or while no WorldView is enabled. It is redrawn every frame.
class PlainBackdrop : public Backdrop {
public:
    std::span<const Rect> changed() const override { return {&_all, 1}; }
    void show(std::span<const Rect> areas, const RenderTarget& screen) override {
        for (const Rect& area : areas) _picture.copy(area, screen);
    }
    const RenderTarget& pictureOf(int width, int height) {
        if (_picture.width() != width || _picture.height() != height) _picture = RenderTarget(width, height);
        _all = {0, 0, float(width), float(height)};
        return _picture;
    }
    void letGo() { _picture = {}; }

private:
    RenderTarget _picture;
    Rect _all;
};

// Owns a game's world and everything that belongs to it. `world` is created on demand.
struct Stage {
    ModelLibrary models;
    std::optional<World> world;
    PlainBackdrop plain;
    DynamicResolution dynamicResolution;
    bool isTimed = false;        // whether hearFrameTime has been called
    bool hasDrawnWorld = false;  // whether the world has been drawn in this frame

    float resolutionScaleFor(int width, int height) {
        return GraphicsCapabilities::current().rendersInSoftware ? dynamicResolution.perPixel(width, height) : 1;
    }

    static Stage& current() { return onePerGame<Stage>(); }
};
}  // namespace

ModelLibrary& modelLibrary() { return Stage::current().models; }

static PerGame<std::vector<WorldView*>> enabledWorldViews;

void WorldView::OnEnable() { enabledWorldViews->push_back(this); }
void WorldView::OnDisable() { std::erase(*enabledWorldViews, this); }

// Returns a camera with the position and tilt of an object. Camera::column and Camera::row are the ground point that
// the camera looks at.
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

float WorldView::shownMagnification() const { return magnification * object().localScale().x; }

View WorldView::view() const {
    const Vec2 size = Screen::current().size();
    return View(cameraAt(object(), shownHalfHeight() / shownMagnification()), int(size.x), int(size.y));
}

Vec2 WorldView::toScreen(Vec3 place) const { return view().toScreen(flipHandedness(place)); }

Ray WorldView::ray(Vec2 screenPoint) const {
    Ray ray = view().ray(screenPoint);
    ray = {flipHandedness(ray.origin), flipHandedness(ray.direction)};
    ray.origin += ray.direction * dot(object().position() - ray.origin, ray.direction);
    return ray;
}

Vec3 WorldView::seenInTheMiddle() const {
    const Ray middle = ray(Screen::current().size() / 2);
    Vec3 seen = middle.origin;
    middle.meets({}, {0, 1, 0}, seen);
    return seen;
}

Vec3 WorldView::inFrontOf(Vec3 place, float distance) const {
    return place - object().rotation() * Vec3{0, 0, distance};
}

void WorldView::LateUpdate() {
    if (this != enabledWorldViews->back()) return;
    const View now = view();
    const Vec3 up = now.up * now.scale;
    Screen::current().setView({{now.scale, 0, 0}, {0, up.y, 0}, {0, -up.z, 0}, {now.center.x, now.center.y, 0}});
}

float WorldView::detail() {
    Stage& stage = Stage::current();
    if (stage.world) return stage.world->detail();
    const Vec2 size = Screen::current().size();
    const int width = int(size.x), height = int(size.y);
    return clamp(0.4f + 0.6f * View::canvasUnit(width, height) * stage.resolutionScaleFor(width, height), 0.7f, 1.f);
}

static Backdrop& drawWorld(Stage& stage, const WorldView& view, int width, int height) {
    World& world = *stage.world;
    stage.hasDrawnWorld = !world.hasPicture(width, height) || Screen::current().isBackgroundDue() || world.hasFront();
    if (stage.hasDrawnWorld)
        world.draw(width, height, &WorldParticlePainter::current());
    else
        world.stay();
    if (const float magnification = view.shownMagnification(); magnification > 1) {
        world.magnify(magnification, stage.plain.pictureOf(width, height));
        return stage.plain;
    }
    stage.plain.letGo();
    return world;
}

static Backdrop& drawBackdrop(Stage& stage, int width, int height) {
    stage.hasDrawnWorld = false;
    WorldParticlePainter::current().placeModels();
    const bool isCovered = Screen::current().isCovered(), hasView = !enabledWorldViews->empty();
    bool hasAllModels = true;
    if (Showcase::claimAllModels() || hasView) {
        if (!stage.world) {
            stage.world.emplace(stage.models, WorldView::detail());
            Shader::releaseCompiler();  // by now, nearly all shaders have been compiled
        }
        hasAllModels = ModelView::updateAll(*stage.world, isCovered);
    }
    if (stage.world) Showcase::drawAll(*stage.world);
    if (!hasView) {
        const Color haze = stage.world ? stage.world->light.haze : Color();
        stage.plain.pictureOf(width, height).bind();
        glClearColor(haze.r, haze.g, haze.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        return stage.plain;
    }
    const WorldView& view = *enabledWorldViews->back();
    World& world = *stage.world;
    world.camera = cameraAt(view.object(), view.shownHalfHeight());
    world.light = view.light;
    world.ground = view.ground;
    world.isVeiled = Screen::current().isVeiled();
    world.resolutionScale = stage.resolutionScaleFor(width, height);
    if (!isCovered) return drawWorld(stage, view, width, height);
    if (hasAllModels) world.prepare(width, height);
    world.stay();
    return world;
}

bool WorldView::drawAll(const RenderTarget& screen) {
    Stage& stage = Stage::current();
    Backdrop& backdrop = drawBackdrop(stage, screen.width(), screen.height());
    const bool isNew = Screen::current().compose(backdrop, screen);
    const bool showsWorld = stage.world && !enabledWorldViews->empty() && !Screen::current().isCovered();
    const bool hasFront = showsWorld && stage.world->frontArea() != Rect();
    if (hasFront) {
        stage.world->drawInFront(screen);
        Screen::current().drawAnew(stage.world->frontArea());
    }
    if (isNew || hasFront) screen.bind();
    return isNew || hasFront;
}

float WorldView::resolutionScale() {
    const Stage& stage = Stage::current();
    return stage.world ? stage.world->shownResolutionScale() : 1;
}

void WorldView::hearFrameTime(double seconds) {
    Stage& stage = Stage::current();
    if (!std::exchange(stage.isTimed, true)) stage.dynamicResolution = DynamicResolution(coreCount());
    // Frames behind a popup do not count: only some of them draw the world, and those draw the changes of several
    // frames.
    const bool isUsual = stage.hasDrawnWorld && !Screen::current().isVeiled() && !stage.world->isPreparing();
    if (isUsual && GraphicsCapabilities::current().rendersInSoftware) stage.dynamicResolution.hear(seconds);
}
