#include "engine/world/drawing/impostor_cache.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <tuple>

#include "engine/draw/bounding_box.h"
#include "engine/draw/graphics_capabilities.h"
#include "engine/draw/target.h"
#include "engine/world/drawing/shaders.h"
#include "engine/world/drawing/static_world_cache.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/thing.h"

static constexpr int colorUnit = 0, depthUnit = 1;
static constexpr float sameness = 0.4f;   // in pixels; poses that differ by less share an impostor
static constexpr size_t mostPoses = 96;   // the maximum number of poses kept per thing
static constexpr size_t mostAtOnce = 24;  // once a frame has created this many impostors, it creates no more
static constexpr float mostScreens = 24;  // maximum size of the atlas relative to the view: 48 MB at 540 x 960 pixels
static constexpr int printRows = 256;     // the height of `_prints`, which holds all new impostors of a frame
static constexpr float swing = 0.25f;     // in world units; a thing that moves by less than this counts as stationary
static constexpr float widest = 0.67f;    // the maximum side length of an impostor, as a fraction of the view's width
static constexpr long framesUntilOld = 300, framesOfRest = 30;

// Returns whether the driver has all features that impostors need.
static bool canBeShown() {
    const GraphicsCapabilities& driver = GraphicsCapabilities::current();
    return driver.masksSamples && driver.copiesPixels && driver.samples == GraphicsCapabilities::mostSamples;
}

static void connect(const Shader& shader) {
    shader.use();
    Shader::set(shader.find("colors"), colorUnit);
    Shader::set(shader.find("depths"), depthUnit);
}

ImpostorCache::StoreProgram::StoreProgram(const char* name, const char* pixel)
    : shader(name, fullscreenVertex, pixel),
      place(shader.find("place")),
      from(shader.find("from")),
      ends(shader.find("ends")) {
    connect(shader);
}

ImpostorCache::DrawProgram::DrawProgram(const char* name, const char* pixel)
    : shader(name, drawImpostorVertex, pixel), frameSize(shader.find("frameSize")), shade(shader.find("shade")) {
    shader.use();
    Shader::set(shader.find("pages"), colorUnit);
}

struct ImpostorCache::Tools {
    StoreProgram storeProgram{"stored impostor", storeImpostorPixel},
        storeShadowProgram{"stored impostor shadow", storeImpostorShadowPixel};
    DrawProgram drawProgram{"drawn impostor", drawImpostorPixel},
        drawShadowProgram{"drawn impostor shadow", drawImpostorShadowPixel};
    Mesh square = Mesh::unitSquare();

    bool work() const {
        return storeProgram.shader && storeShadowProgram.shader && drawProgram.shader && drawShadowProgram.shader;
    }
};

ImpostorCache::ImpostorCache() : _quads({VertexField::Float4, VertexField::Float4, VertexField::Float1}) {
    if (!canBeShown()) return;
    const auto tools = std::make_shared<Tools>();
    if (tools->work()) _tools = tools;
}

ImpostorCache::ImpostorCache(const ImpostorCache& other, const StaticWorldCache& staticCache)
    : _tools(other._tools),
      _quads({VertexField::Float4, VertexField::Float4, VertexField::Float1}),
      _frameNumber(other._frameNumber),
      _version(staticCache.version()) {
    for (const auto& [thing, known] : other._routines) {
        Routine& routine = _routines[thing];
        routine = {known.place, known.model, known.outlineWidth, known.outlineColor, known.shadow};
        for (const Pose& pose : known.poses) routine.poses.push_back({pose.joints, pose.since, pose.lastUse});
    }
}

bool ImpostorCache::Routine::fits(const Thing& thing) const {
    return length(place.at - thing.place().at) < swing && model == &thing.model() &&
           outlineWidth == thing.outlineWidth() && outlineColor == thing.outlineColor() && shadow == thing.shadow();
}

void ImpostorCache::choose(const std::vector<const Thing*>& things, const StaticWorldCache& staticCache,
                           WorldPainter& painter, const RenderTarget& frame, std::vector<const Thing*>& others) {
    if (!_tools) {
        others = things;
        return;
    }
    if (_version != staticCache.version()) {
        _version = staticCache.version();
        _routines.clear();
    }
    ++_frameNumber;
    if (_frameNumber % framesUntilOld == 0) giveUpOld();
    others.clear();
    std::swap(_shown, _shownBefore);
    _shown.clear();
    for (const Thing* thing : things)
        if (!show(*thing, staticCache)) others.push_back(thing);
    std::ranges::sort(_shown, Shown::comesFirst);
    if (!_sketches.empty()) storeSketches(staticCache, painter, frame);
}

// Returns how many pixels of the atlas one row of an impostor takes.
static int storedWidth(const ScrollingSurface::Area& area, bool isShadow) {
    return (area.right - area.left) / (isShadow ? 4 : 1);
}

static Vec2 sizeOf(const ScrollingSurface::Area& area) {
    return {float(area.right - area.left), float(area.rows.end - area.rows.first)};
}

// Adds the impostor of the thing's current pose to the frame. Returns false if the thing must be drawn as a model.
bool ImpostorCache::show(const Thing& thing, const StaticWorldCache& staticCache) {
    if (thing.copies() || thing.flash() > 0) return false;
    Routine& routine = _routines[&thing];
    if (!routine.fits(thing)) {
        routine.poses.clear();
        routine.place = thing.place();
        routine.model = &thing.model();
        routine.outlineWidth = thing.outlineWidth();
        routine.outlineColor = thing.outlineColor();
        routine.shadow = thing.shadow();
        return false;
    }
    Pose* pose = find(routine, thing, sameness / staticCache.scale());
    if (!pose) {
        note(routine, thing);
        return false;
    }
    const bool isBack = _frameNumber - pose->lastUse > 1;
    if (isBack) pose->since = _frameNumber;
    pose->lastUse = _frameNumber;
    if (!pose->body.room) {
        // Create an impostor only if the thing has returned to this pose, or has held it for a while.
        const bool isWorthIt = isBack || _frameNumber - pose->since > framesOfRest;
        if (!isWorthIt || !sketch(*pose, thing, staticCache)) return false;
    }
    _shown.push_back({pose->body.room.place(), pose->body.area, &pose->body});
    if (pose->shadow.room) _shown.push_back({pose->shadow.room.place(), pose->shadow.area, &pose->shadow, true});
    if (thing.contactShadow()) _shown.push_back({-1, staticCache.contactShadowOf(thing)});
    return true;
}

void ImpostorCache::addTo(Corners& corners, const Shown& shown, Vec2 viewCorner) {
    const Impostor& impostor = *shown.impostor;
    const float width = float(storedWidth(impostor.area, shown.isShadow));
    const Vec2 size = sizeOf(impostor.area);
    const Vec2 at = Vec2{float(impostor.area.left), float(impostor.area.rows.first)} - viewCorner;
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{size.x, 0}, size, Vec2{0, size.y}})
        corners.push_back(
            {at + corner, corner, float(impostor.room.first()), width, impostor.depths, float(impostor.room.page())});
}

static bool isSame(const Model& model, const std::vector<Matrix>& a, const std::vector<Matrix>& b, float tolerance) {
    const auto differ = [](Vec3 a, Vec3 b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) + std::abs(a.z - b.z); };
    for (size_t i = 0; i < a.size(); ++i) {
        const Joint& joint = model.joints[i];
        const Vec3 reach = joint.reach;
        if (reach == Vec3()) continue;
        if (differ(a[i].point(joint.center), b[i].point(joint.center)) + differ(a[i].x, b[i].x) * reach.x +
                differ(a[i].y, b[i].y) * reach.y + differ(a[i].z, b[i].z) * reach.z >
            tolerance)
            return false;
    }
    return true;
}

ImpostorCache::Pose* ImpostorCache::find(Routine& routine, const Thing& thing, float tolerance) {
    // Start at the previous pose: most likely, the thing is still in it, or in the one after it.
    const size_t count = routine.poses.size();
    for (size_t i = 0; i < count; ++i) {
        const size_t index = (routine.last + i) % count;
        Pose& pose = routine.poses[index];
        if (!isSame(thing.model(), pose.joints, thing.joints(), tolerance)) continue;
        routine.last = index;
        return &pose;
    }
    return nullptr;
}

void ImpostorCache::note(Routine& routine, const Thing& thing) {
    std::vector<Pose>& poses = routine.poses;
    if (poses.size() == mostPoses) {
        // Evict the poses that the thing has not taken for a while.
        std::erase_if(poses, [this](const Pose& pose) { return isOld(pose); });
        if (poses.size() == mostPoses) return;
    }
    routine.last = poses.size();
    poses.push_back({thing.joints(), _frameNumber, _frameNumber});
}

// Sets the impostor's area and depths. Measures the vertices, because the joints' bounding boxes would cover a much
// larger area.
void ImpostorCache::findArea(const Model& model, const std::vector<Matrix>& joints, const Matrix& toPixels,
                             float margin, Impostor& impostor) {
    BoundingBox extent;
    std::vector<Matrix> places;
    for (const Matrix& joint : joints) places.push_back(toPixels * joint);
    for (const ModelVertex& vertex : model.vertices) extent.include(places[vertex.joint].point(vertex.at));
    const Vec3 low = extent.low, high = extent.high;
    impostor.depths = {low.z / 2 + 0.5f, high.z / 2 + 0.5f};
    impostor.area = {int(std::floor(low.x - margin)),
                     int(std::ceil(high.x + margin)),
                     {int(std::floor(low.y - margin)), int(std::ceil(high.y + margin))}};
}

// Reserves space in the atlas for a pose and its shadow, and queues both to be drawn in this frame. Returns false if
// that is not possible.
bool ImpostorCache::sketch(Pose& pose, const Thing& thing, const StaticWorldCache& staticCache) {
    if (_sketches.size() >= mostAtOnce) return false;
    if (pose.body.area.isEmpty()) {
        const float outline = thing.outlineWidth() * staticCache.unit();
        findArea(thing.model(), thing.joints(), staticCache.toPixels(), outline, pose.body);
        findArea(thing.model().shadow(), thing.joints(), staticCache.toPixels() * staticCache.toGround(), 1,
                 pose.shadow);
        ScrollingSurface::Area& area = pose.shadow.area;
        // The atlas packs four pixels of a shadow into one, so the width is rounded up to a multiple of four.
        area.right += (area.left - area.right) & 3;
        const Vec2 haze = staticCache.light().hazeRows;
        const float share = clamp((-thing.place().at.z - haze.x) / (haze.y - haze.x), 0.f, 1.f);
        pose.shadow.depths.x = share * share * (3 - 2 * share);
    }
    if (!sketch(pose.body, thing, false, staticCache)) return false;
    if (!thing.shadow() || sketch(pose.shadow, thing, true, staticCache)) return true;
    _sketches.pop_back();
    pose.body.room = {};
    return false;
}

// Returns the width or height of the cell in which a new impostor of this size is drawn. The software renderer draws
// each tile of 64 x 64 pixels on one thread. So cells are at least 2 x 2 tiles, with the impostor in the middle, to
// spread the work over several threads.
static int cellOf(float length, float room) { return std::min((int(length) + 127) / 128 * 128, int(room)); }

bool ImpostorCache::sketch(Impostor& impostor, const Thing& thing, bool isShadow, const StaticWorldCache& staticCache) {
    const Vec2 size = sizeOf(impostor.area), view = staticCache.size();
    if (std::max(size.x, size.y) > widest * view.x || !staticCache.has(impostor.area)) return false;
    const int width = cellOf(size.x, view.x), height = cellOf(size.y, view.y);
    if (_sketches.empty()) _sketchLeft = _sketchTop = _nextRow = _nextPrint = 0;
    if (_sketchLeft + width > int(view.x)) {
        _sketchLeft = 0;
        _sketchTop = _nextRow;
    }
    if (_sketchTop + height > int(view.y)) return false;
    impostor.room = _atlas.reserve(storedWidth(impostor.area, isShadow) * int(size.y),
                                   int(std::ceil(mostScreens * view.x * view.y / ImpostorAtlas::pageSize)));
    if (!impostor.room) return false;
    const int print = _nextPrint * ImpostorAtlas::side + impostor.room.first() % ImpostorAtlas::side;
    const int end = (print + impostor.room.pixels() - 1) / ImpostorAtlas::side + 1;
    if (end > printRows) {
        impostor.room = {};
        return false;
    }
    _nextPrint = end;
    _sketches.push_back({impostor, thing, isShadow, _sketchLeft + (width - int(size.x)) / 2,
                         _sketchTop + (height - int(size.y)) / 2, print});
    _sketchLeft += width;
    _nextRow = std::max(_nextRow, _sketchTop + height);
    return true;
}

// Draws the thing or its shadow on a transparent background, without the parts that are hidden by static things.
void ImpostorCache::draw(const Sketch& sketch, const StaticWorldCache& staticCache, WorldPainter& painter,
                         const RenderTarget& frame) {
    const float x = 2 / float(frame.width()), y = 2 / float(frame.height());
    const ScrollingSurface::Area& area = sketch.impostor.area;
    const Vec3 corner{x * float(sketch.x - area.left) - 1, y * float(sketch.y - area.rows.first) - 1, 0};
    painter.setProjection(Matrix{{x, 0, 0}, {0, y, 0}, {0, 0, 1}, corner} * staticCache.toPixels(), frame.width(),
                          frame.height(), staticCache.unit());
    if (sketch.isShadow) {
        painter.beginFlatShadows();
        glDisable(GL_BLEND);  // blending would multiply the shadow by the transparent background
        painter.drawFlatShadow(sketch.thing);
        return;
    }
    painter.beginThings(WorldPainter::ShadowEdges::Hard);
    painter.drawThing(sketch.thing);
    painter.beginOutlines();
    if (sketch.thing.outlineWidth() > 0) painter.drawOutline(sketch.thing);
}

// Draws all new impostors, then copies them into the atlas. They are batched because switching render targets is slow.
void ImpostorCache::storeSketches(const StaticWorldCache& staticCache, WorldPainter& painter,
                                  const RenderTarget& frame) {
    for (const Sketch& each : _sketches) staticCache.copyDepth(each.impostor.area, frame, each.x, each.y);
    frame.bind();
    painter.setScissor(0, 0, frame.width(), _nextRow);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Sketch& each : _sketches) draw(each, staticCache, painter, frame);
    painter.end();

    frame.bindSamples(colorUnit, depthUnit);
    if (!_prints.id()) _prints = RenderTarget(ImpostorAtlas::side, printRows, {.bytes = true});
    _prints.bind();
    for (const Sketch& each : _sketches) {
        const StoreProgram& program = each.isShadow ? _tools->storeShadowProgram : _tools->storeProgram;
        const int pixels = each.impostor.room.pixels(), first = each.print / ImpostorAtlas::side;
        glViewport(0, first, ImpostorAtlas::side, (each.print + pixels - 1) / ImpostorAtlas::side - first + 1);
        program.shader.use();
        glUniform3i(program.place, each.print, storedWidth(each.impostor.area, each.isShadow), pixels);
        glUniform2i(program.from, each.x, each.y);
        Shader::set(program.ends, each.impostor.depths);
        _tools->square.draw();
    }
    for (const Sketch& each : _sketches) _atlas.fill(each.impostor.room, _prints, each.print / ImpostorAtlas::side);
    _sketches.clear();
}

bool ImpostorCache::Shown::comesFirst(const Shown& a, const Shown& b) {
    const auto key = [](const Shown& each) {
        return std::tuple(each.place, each.area.left, each.area.right, each.area.rows.first, each.area.rows.end);
    };
    return key(a) < key(b);
}

void ImpostorCache::addAreas(Which which, const StaticWorldCache& staticCache, PixelRegion& region) const {
    if (which == Which::All) {
        for (const Shown& each : _shown) region.add(staticCache.inView(each.area));
        return;
    }
    static thread_local std::vector<Shown> changes;  // static, so that its memory is reused
    changes.clear();
    std::ranges::set_symmetric_difference(_shownBefore, _shown, std::back_inserter(changes), Shown::comesFirst);
    for (const Shown& each : changes) region.add(staticCache.inView(each.area));
}

void ImpostorCache::select(const StaticWorldCache& staticCache, const PixelRegion& region) {
    _things.clear();
    _shadows.clear();
    for (const Shown& each : _shown)
        if (each.impostor && region.meets(staticCache.inView(each.area)))
            addTo(each.isShadow ? _shadows : _things, each, staticCache.corner());
    _shade = staticCache.light().movingShadow;
}

void ImpostorCache::drawShadows(const RenderTarget& frame) {
    glDisable(GL_DEPTH_TEST);  // hidden parts of the shadows are not in the atlas anyway
    glDisable(GL_CULL_FACE);
    draw(_shadows, &Tools::drawShadowProgram, frame);
}

void ImpostorCache::drawThings(const RenderTarget& frame) {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    draw(_things, &Tools::drawProgram, frame);
}

void ImpostorCache::draw(const Corners& corners, DrawProgram Tools::* which, const RenderTarget& frame) {
    if (corners.empty()) return;
    const DrawProgram& program = *_tools.*which;
    program.shader.use();
    Shader::set(program.frameSize, Vec2{float(frame.width()), float(frame.height())});
    Shader::set(program.shade, _shade);
    _order.clear();
    for (uint32_t first = 0; first < corners.size(); first += 4)
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) _order.push_back(first + corner);
    _quads.write(corners.data(), corners.size() * sizeof(Corner), _order.data(), _order.size(), true);
    const auto textureOf = [&corners](size_t corner) {
        return int(corners[corner].page) / ImpostorAtlas::pagesOfTexture;
    };
    for (size_t first = 0, end = 0; first < corners.size(); first = end) {  // `corners` is sorted by page
        while (end < corners.size() && textureOf(end) == textureOf(first)) end += 4;
        _atlas.bind(colorUnit, int(corners[first].page));
        _quads.draw(first / 4 * 6, (end - first) / 4 * 6);
    }
}

void ImpostorCache::forget(const Thing& thing) { _routines.erase(&thing); }

void ImpostorCache::forget(const ScrollingSurface::Area& area) {
    for (auto& [thing, routine] : _routines) {
        for (Pose& pose : routine.poses) {
            if (!pose.body.area.meets(area) && !pose.shadow.area.meets(area)) continue;
            pose.body.room = {};
            pose.shadow.room = {};
        }
    }
}

bool ImpostorCache::isOld(const Pose& pose) const { return _frameNumber - pose.lastUse > framesUntilOld; }

void ImpostorCache::giveUpOld() {
    for (auto& [thing, routine] : _routines)
        std::erase_if(routine.poses, [this](const Pose& pose) { return isOld(pose); });
}
