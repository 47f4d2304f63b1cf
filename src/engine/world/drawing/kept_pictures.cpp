#include "engine/world/drawing/kept_pictures.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>

#include "engine/world/drawing/shaders.h"
#include "engine/world/drawing/still_picture.h"
#include "engine/world/drawing/world_painter.h"
#include "engine/world/thing.h"

static constexpr int colorUnit = 0, depthUnit = 1;
static constexpr float sameness = 0.4f;   // pixels by which poses that share a picture differ at most
static constexpr size_t mostPoses = 96;   // of one thing
static constexpr int mostAtOnce = 2;      // new pictures in one frame
static constexpr float mostScreens = 18;  // pages, in frames: about 40 MB for 60 workers in one of 540 x 960 pixels
static constexpr float swing = 0.25f;     // units
static constexpr long framesUntilOld = 300, framesOfRest = 30;

KeptPictures::KeptPictures()
    : _keep("kept picture", wholeVertex, keepPixel),
      _show("shown picture", showVertex, showPixel),
      _place(_keep.find("place")),
      _ends(_keep.find("ends")),
      _frameSize(_show.find("frameSize")),
      _square({VertexField::Float2}),
      _quads({VertexField::Float4, VertexField::Float4}) {
    const Vec2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const uint32_t order[] = {0, 1, 2, 0, 2, 3};
    _square.write(corners, sizeof corners, order, 6);
    for (const Shader* shader : {&_keep, &_show}) {
        shader->use();
        Shader::set(shader->find("colors"), colorUnit);
        Shader::set(shader->find("depths"), depthUnit);
    }
}

bool KeptPictures::Routine::fits(const Thing& thing) const {
    return length(place.at - thing.place().at) < swing && model == &thing.model() &&
           outlineWidth == thing.outlineWidth() && outlineColor == thing.outlineColor();
}

void KeptPictures::choose(const std::vector<const Thing*>& things, const StillPicture& still, WorldPainter& painter,
                          std::vector<const Thing*>& others) {
    if (_version != still.version()) {
        _version = still.version();
        _routines.clear();
    }
    ++_frame;
    _fresh = 0;
    if (_frame % framesUntilOld == 0) giveUpOld();
    for (std::vector<Corner>& corners : _corners) corners.clear();
    others.clear();
    for (const Thing* thing : things)
        if (!show(*thing, still, painter)) others.push_back(thing);
}

static Vec2 sizeOf(const Sheet::Area& area) {
    return {float(area.right - area.left), float(area.rows.end - area.rows.first)};
}

// Whether there is a picture of it as it stands now.
bool KeptPictures::show(const Thing& thing, const StillPicture& still, WorldPainter& painter) {
    if (thing.copies() || thing.flash() > 0) return false;
    Routine& routine = _routines[&thing];
    if (!routine.fits(thing)) {
        routine.poses.clear();
        routine.place = thing.place();
        routine.model = &thing.model();
        routine.outlineWidth = thing.outlineWidth();
        routine.outlineColor = thing.outlineColor();
        return false;
    }
    Pose* pose = find(routine, thing, sameness / still.scale());
    if (!pose) {
        note(routine, thing);
        return false;
    }
    const bool isBack = _frame - pose->lastUse > 1;
    if (isBack) pose->since = _frame;
    pose->lastUse = _frame;
    if (!pose->room) {
        // What only drifts past gets no picture.
        const bool recurs = isBack || _frame - pose->since > framesOfRest;
        if (recurs && _fresh < mostAtOnce) keep(*pose, thing, still, painter);
        if (!pose->room) return false;
    }
    const Vec2 size = sizeOf(pose->area);
    const Vec2 at = Vec2{float(pose->area.left), float(pose->area.rows.first)} - still.corner();
    _corners.resize(_store.pages());
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{size.x, 0}, size, Vec2{0, size.y}})
        _corners[size_t(pose->room.page())].push_back(
            {at + corner, corner, float(pose->room.first()), size.x, pose->depths});
    return true;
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

KeptPictures::Pose* KeptPictures::find(Routine& routine, const Thing& thing, float tolerance) {
    // Most probably it is the next one.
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

void KeptPictures::note(Routine& routine, const Thing& thing) {
    std::vector<Pose>& poses = routine.poses;
    if (poses.size() == mostPoses) {
        std::erase_if(poses, [this](const Pose& pose) { return isOld(pose); });  // it did something else
        if (poses.size() == mostPoses) return;
    }
    routine.last = poses.size();
    poses.push_back({thing.joints(), _frame, _frame});
}

// Finds what the triangles cover, with their outline, which is much less than the boxes around the joints.
static Sheet::Area areaOf(const Thing& thing, const Matrix& toPixels, float outline, Vec2& depths) {
    Vec3 low{1e9f, 1e9f, 1e9f}, high = -low;
    std::vector<Matrix> joints;
    for (const Matrix& joint : thing.joints()) joints.push_back(toPixels * joint);
    for (const ModelVertex& vertex : thing.model().vertices) {
        const Vec3 at = joints[vertex.joint].point(vertex.at);
        low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
    }
    depths = {low.z / 2 + 0.5f, high.z / 2 + 0.5f};
    return {int(std::floor(low.x - outline)),
            int(std::ceil(high.x + outline)),
            {int(std::floor(low.y - outline)), int(std::ceil(high.y + outline))}};
}

// Draws the thing as it is seen among what stands still, on nothing, and puts the result into the store.
void KeptPictures::keep(Pose& pose, const Thing& thing, const StillPicture& still, WorldPainter& painter) {
    const Vec2 screen = still.size();
    const float canvasUnit = screen.x / 1080;
    pose.area = areaOf(thing, still.toPixels(), thing.outlineWidth() * canvasUnit, pose.depths);
    const int width = pose.area.right - pose.area.left, height = pose.area.rows.end - pose.area.rows.first;
    const int largest = int(screen.x) / 4;
    if (width > largest || height > largest || !still.has(pose.area)) return;
    pose.room =
        _store.reserve(width * height, int(std::ceil(mostScreens * screen.x * screen.y / PictureStore::pageSize)));
    if (!pose.room) return;
    ++_fresh;

    if (_samples.width() != largest)
        _samples = RenderTarget(largest, largest, {.samples = StillPicture::samples, .depth = true});
    still.copy(pose.area, _samples);
    const float scale = 2 / float(largest);
    const Matrix toSurface = Matrix{{scale, 0, 0},
                                    {0, scale, 0},
                                    {0, 0, 1},
                                    {-scale * float(pose.area.left) - 1, -scale * float(pose.area.rows.first) - 1, 0}} *
                             still.toPixels();
    _samples.bind();
    painter.setSurface(toSurface, largest, largest, float(largest) / canvasUnit);
    painter.beginThings(WorldPainter::ShadowEdges::Hard);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    painter.drawThing(thing);
    painter.beginOutlines();
    if (thing.outlineWidth() > 0) painter.drawOutline(thing);
    painter.end();

    static constexpr int side = PictureStore::side;
    const int first = pose.room.first(), firstRow = first / side, lastRow = (first + width * height - 1) / side;
    _store.page(size_t(pose.room.page())).bind();
    glViewport(0, firstRow, side, lastRow - firstRow + 1);
    _samples.bindSamples(colorUnit, depthUnit);
    _keep.use();
    glUniform3i(_place, first, width, width * height);
    Shader::set(_ends, pose.depths);
    _square.draw();
}

void KeptPictures::draw(const RenderTarget& frame) {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glDisable(GL_STENCIL_TEST);
    _show.use();
    Shader::set(_frameSize, Vec2{float(frame.width()), float(frame.height())});
    for (size_t page = 0; page < _corners.size(); ++page) {
        const std::vector<Corner>& corners = _corners[page];
        if (corners.empty()) continue;
        _order.clear();
        for (uint32_t first = 0; first < corners.size(); first += 4)
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) _order.push_back(first + corner);
        _quads.write(corners.data(), corners.size() * sizeof(Corner), _order.data(), _order.size(), true);
        _store.page(page).texture().bind(colorUnit);
        _quads.draw();
    }
}

void KeptPictures::forget(const Thing& thing) { _routines.erase(&thing); }

void KeptPictures::forget(const Sheet::Area& area) {
    for (auto& [thing, routine] : _routines)
        for (Pose& pose : routine.poses)
            if (pose.room && pose.area.meets(area)) pose.room = {};
}

bool KeptPictures::isOld(const Pose& pose) const { return _frame - pose.lastUse > framesUntilOld; }

void KeptPictures::giveUpOld() {
    for (auto& [thing, routine] : _routines)
        std::erase_if(routine.poses, [this](const Pose& pose) { return isOld(pose); });
}
