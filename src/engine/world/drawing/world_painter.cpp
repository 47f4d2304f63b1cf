#include "engine/world/drawing/world_painter.h"

#include <GLES3/gl31.h>

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/format.h"
#include "engine/draw/graphics_capabilities.h"
#include "engine/draw/target.h"
#include "engine/draw/texture.h"
#include "engine/world/drawing/shaders.h"
#include "engine/world/thing.h"

static constexpr int sceneUnit = 0, shadowUnit = 0, samplesUnit = 0, depthsUnit = 1;
static constexpr float outlineBack = 0.27f;  // world units by which outlines are pushed back, behind their thing
static constexpr size_t portion = 100000;    // the number of indexes after which draw calls are flushed

static std::string withScene(const char* source) { return std::string(sceneSource) + source; }

static void store(float (&place)[4], Vec3 value) { place[0] = value.x, place[1] = value.y, place[2] = value.z; }

static void store(float (&place)[16], const Matrix& m) {
    const float values[] = {m.x.x, m.x.y, m.x.z, 0, m.y.x,  m.y.y,  m.y.z,  0,
                            m.z.x, m.z.y, m.z.z, 0, m.at.x, m.at.y, m.at.z, 1};
    std::copy(values, values + 16, place);
}

// Converts a colour to linear space (gamma 2), as the shaders expect, and multiplies it by `strength`.
static Color lit(const Color& c, float strength) {
    return {c.r * c.r * strength, c.g * c.g * strength, c.b * c.b * strength, 1};
}

WorldPainter::Program::Program(const char* name, const char* vertex, const char* pixel, const std::string& settings)
    : shader(name, settings + withScene(vertex), settings + withScene(pixel)),
      joints(shader.find("joints")),
      occlusion(shader.find("occlusion")),
      flash(shader.find("flash")),
      area(shader.find("area")),
      push(shader.find("push")),
      lineColor(shader.find("lineColor")) {
    shader.connect("Scene", sceneUnit);
    shader.use();
    Shader::set(shader.find("shadows"), shadowUnit);
}

WorldPainter::WorldPainter()
    : _sceneBuffer(sceneUnit),
      _softThing("world thing", thingVertex, thingPixel),
      _hardThing("world moving thing", thingVertex, thingPixel, "#define HARD_SHADOWS\n"),
      _copies("world copies", thingVertex, thingPixel, "#define HARD_SHADOWS\n#define COPIES\n"),
      _ground("world ground", groundVertex, groundPixel),
      _contactShadow("world contact shadow", contactShadowVertex, contactShadowPixel),
      _flatShadow("world flat shadow", flatShadowVertex, flatShadowPixel),
      _outline("world outline", outlineVertex, outlinePixel),
      _map("world shadow map", shadowMapVertex, shadowMapPixel),
      _picture("world picture", pictureVertex, picturePixel),
      _resolve("world samples", resolveVertex, resolvePixel,
               format("#define SAMPLES {}\n", GraphicsCapabilities::current().samples)),
      _square(Mesh::unitSquare()),
      _contactShadowMesh({VertexField::Float2, VertexField::Float4, VertexField::Float4}) {}

void WorldPainter::setLook(const Light& light, const Ground& ground, const Vec3& forward) {
    const Vec3 direction = normalized(light.direction);
    store(_scene.light, direction);
    store(_scene.shadowLight, normalized(light.shadowDirection));
    store(_scene.toCamera, -forward);
    store(_scene.halfway, normalized(direction - forward));
    _scene.key = lit(light.key, 1);
    _scene.sky = lit(light.sky, light.skyStrength);
    _scene.bounce = lit(light.bounce, light.bounceStrength);
    _scene.haze = light.haze;
    _scene.strengths = {light.rimStrength, light.shadowStrength, light.hazeRows.x, light.hazeRows.y};
    _scene.tileA = lit(ground.tileA, 1);
    _scene.tileB = lit(ground.tileB, 1);
    _scene.seam = lit(ground.seam, 1).withAlpha(ground.seamStrength);
    _scene.bank = lit(ground.bank, 1);
    _scene.movingShadow = light.movingShadow;
    _scene.contact = light.contact;
    _scene.pale = light.pale;
    store(_scene.paleColumns, {light.paleColumns.x, light.paleColumns.y, light.paleMiddle});
    _sceneChanged = true;
}

void WorldPainter::setProjection(const Matrix& toClip, int width, int height, float unit) {
    store(_scene.toClip, toClip);
    const float depth = length(Vec3{toClip.x.z, toClip.y.z, toClip.z.z});
    _outlinePush = {2 * unit / float(width), 2 * unit / float(height), outlineBack * depth};
    _sceneChanged = true;
}

void WorldPainter::setShadows(const Texture& map, const Matrix& toShadows) {
    store(_scene.toShadows, toShadows);
    _shadowMap = &map;
    _sceneChanged = true;
}

void WorldPainter::start(const Program& program) {
    if (_sceneChanged) _sceneBuffer.write(&_scene, sizeof _scene);
    _sceneChanged = false;
    program.shader.use();
}

void WorldPainter::draw(const Program& program, const Thing& thing, const Model& model, size_t indexCount) {
    Shader::set(program.joints, thing.joints().data(), int(thing.joints().size()));
    model.mesh().draw(0, indexCount);
    _prepared += indexCount;
    if (_prepared >= portion) flush();
}

void WorldPainter::flush() {
    _prepared = 0;
    glFlush();
}

void WorldPainter::drawOuter(const Program& program, const Thing& thing) {
    draw(program, thing, thing.model(), thing.model().outerIndexes);
}

static void beginSolid() {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
}

void WorldPainter::beginThings(ShadowEdges edges) {
    // Bind the shadow map each time, because a sprite may have been bound to its texture unit since.
    if (_shadowMap) _shadowMap->bind(shadowUnit);
    _thing = edges == ShadowEdges::Soft ? &_softThing : &_hardThing;
    start(*_thing);
    beginSolid();
}

void WorldPainter::drawInstanced(const Thing& thing) {
    start(_copies);
    Shader::set(_copies.occlusion, thing.model().occlusion);
    Shader::set(_copies.flash, thing.flash());
    Shader::set(_copies.joints, thing.joints().data(), int(thing.joints().size()));
    thing.model().mesh().drawInstanced(thing.copies()->data(), thing.copies()->size());
    start(*_thing);
}

void WorldPainter::drawThing(const Thing& thing) {
    if (thing.copies()) return drawInstanced(thing);
    Shader::set(_thing->occlusion, thing.model().occlusion);
    Shader::set(_thing->flash, thing.flash());
    draw(*_thing, thing, thing.model(), thing.model().indexes.size());
}

void WorldPainter::drawGround(const Rect& area) {
    start(_ground);
    glDisable(GL_CULL_FACE);
    Shader::set(_ground.area, Color{area.x, area.y, area.width, area.height});
    // With multisampling, drawing reaches slightly beyond the scissor box, where nothing was cleared. There, GL_LEQUAL
    // makes the new ground replace the old ground, which has the same depth. Contact shadows would otherwise darken the
    // old ground more and more.
    glDepthFunc(GL_LEQUAL);
    _square.draw();
    glDepthFunc(GL_LESS);
}

static void beginDarkening() {
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_DST_COLOR, GL_ZERO);
}

static float lift(const Thing& thing) { return std::max(0.f, thing.place().at.y); }

float WorldPainter::contactShadowReach(const Thing& thing) {
    return (0.2f + 0.15f * lift(thing)) * length(thing.place().x);
}

void WorldPainter::addContactShadow(const Thing& thing) {
    const Matrix& place = thing.place();
    const Rect& foot = thing.model().foot;
    const Vec2 center = foot.center();
    const Vec3 at = place.point({center.x, 0, center.y});
    const float size = length(place.x);
    const Vec2 sideways = normalized(Vec2{place.x.x, place.x.z});
    const Color lies{at.x, at.z, foot.width / 2 * size, foot.height / 2 * size};
    const Color soft{sideways.x, sideways.y, contactShadowReach(thing), lerp(0.8f, 0.55f, std::min(lift(thing), 1.f))};
    const auto first = uint32_t(_contactShadows.size());
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}})
        _contactShadows.push_back({corner, lies, soft});
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) _order.push_back(first + corner);
}

void WorldPainter::drawContactShadows() {
    if (_contactShadows.empty()) return;
    start(_contactShadow);
    beginDarkening();
    glDisable(GL_STENCIL_TEST);
    _contactShadowMesh.write(_contactShadows.data(), _contactShadows.size() * sizeof(ContactShadowCorner),
                             _order.data(), _order.size(), true);
    _contactShadowMesh.draw();
    _contactShadows.clear();
    _order.clear();
}

void WorldPainter::beginFlatShadows() {
    start(_flatShadow);
    beginDarkening();
    // Only front faces are drawn: when a closed shape is flattened, its upper side covers all of its lower side.
    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, 0, 255);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
}

void WorldPainter::drawFlatShadow(const Thing& thing) {
    const Model& shadow = thing.model().shadow();
    draw(_flatShadow, thing, shadow, shadow.indexes.size());
}

void WorldPainter::beginOutlines() {
    start(_outline);
    beginSolid();
    glCullFace(GL_FRONT);
}

void WorldPainter::drawOutline(const Thing& thing) {
    const float width = thing.outlineWidth();
    Shader::set(_outline.push, Vec3{_outlinePush.x * width, _outlinePush.y * width, _outlinePush.z});
    Shader::set(_outline.lineColor, thing.outlineColor());
    drawOuter(_outline, thing);
}

void WorldPainter::setScissor(int x, int y, int width, int height) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, width, height);
}

void WorldPainter::clear() {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void WorldPainter::drawPicture(const Texture& picture) {
    start(_picture);
    Shader::set(_picture.area, Color{0, 0, 1, 1});
    picture.bind(shadowUnit);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);  // the colours are premultiplied
    _square.draw();
}

void WorldPainter::magnify(const Texture& picture, float factor) {
    start(_picture);
    Shader::set(_picture.area, Color{0.5f - 0.5f / factor, 0.5f - 0.5f / factor, 1 / factor, 1 / factor});
    picture.bind(shadowUnit);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    _square.draw();
}

void WorldPainter::resolveSamples(const RenderTarget& frame, const std::vector<Rect>& areas) {
    start(_resolve);
    frame.bindSamples(samplesUnit, depthsUnit);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
    const float width = float(frame.width()), height = float(frame.height());
    glViewport(0, 0, frame.width(), frame.height());
    for (const Rect& area : areas) {
        Shader::set(_resolve.area, Color{area.x / width, area.y / height, area.width / width, area.height / height});
        _square.draw();
    }
}

void WorldPainter::copySamples(const RenderTarget& from, int x, int y, int width, int height, const RenderTarget& to,
                               int toX, int toY) {
    const GraphicsCapabilities& driver = GraphicsCapabilities::current();
    if (driver.copiesPixels) return from.copy(x, y, width, height, to, toX, toY);
    if (!_copySample) {
        _copySample.emplace("copied samples", fullscreenVertex, copySamplePixel);
        Shader::set(_copySample->shader.find("samples"), samplesUnit);
        Shader::set(_copySample->shader.find("depths"), depthsUnit);
    }
    start(*_copySample);
    from.bindSamples(samplesUnit, depthsUnit);
    to.bind();
    setScissor(toX, toY, width, height);
    glClear(GL_STENCIL_BUFFER_BIT);
    // Limit the drawing with the viewport, not the scissor box: with multisampling, Mesa's software renderer also draws
    // slightly outside the scissor box.
    glDisable(GL_SCISSOR_TEST);
    glViewport(toX, toY, width, height);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDepthFunc(GL_ALWAYS);
    glEnable(GL_SAMPLE_MASK);
    const int place = _copySample->shader.find("from");
    for (int i = 0; i < driver.samples; ++i) {
        glSampleMaski(0, 1u << i);
        glUniform3i(place, x - toX, y - toY, i);
        _square.draw();
    }
    glDisable(GL_SAMPLE_MASK);
    glDepthFunc(GL_LESS);
    end();
}

void WorldPainter::beginShadowMap() {
    start(_map);
    // Push steep walls away from the light. Otherwise, their own edges would darken the ground in front of them.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(3, 0);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
}

void WorldPainter::drawIntoShadowMap(const Thing& thing) { drawOuter(_map, thing); }

void WorldPainter::end() {
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_SCISSOR_TEST);
}
