#include "engine/draw/drawing.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/draw/atlas.h"

// `tint` must be the first output. Mesa packs the outputs, and its fast path for images needs the four channels of a
// colour to stay together.
static constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;
uniform vec2 screen;
uniform vec2 pictureSize;
layout(location = 1) out vec2 place;
layout(location = 0) out vec4 tint;
void main() {
    gl_Position = vec4(position.xy / screen * 2.0 - 1.0, position.z, 1.0);
    place = texel / pictureSize;
    tint = vec4(color.rgb * color.a, color.a);
})";

static constexpr std::string_view plainSource = R"(
layout(location = 1) in vec2 place;
layout(location = 0) in vec4 tint;
uniform sampler2D picture;
out vec4 result;
void main() {
    result = texture(picture, place) * tint;
})";

// The fragment shader for masked drawing. The mask is a sprite in the atlas, described by one NineSliceAxis for each
// direction.
static constexpr std::string_view maskedSource = R"(
layout(location = 1) in vec2 place;
layout(location = 0) in vec4 tint;
uniform sampler2D picture;
uniform sampler2D atlas;
uniform mat4x3 fromScreen;
uniform vec4 acrossAt;
uniform vec4 acrossTexel;
uniform vec4 upAt;
uniform vec4 upTexel;
out vec4 result;
float along(float point, vec4 at, vec4 texel) {
    vec3 shares = clamp((point - at.xyz) / max(at.yzw - at.xyz, 0.0001), 0.0, 1.0);
    return texel.x + dot(shares, texel.yzw - texel.xyz);
}
void main() {
    vec2 point = (fromScreen * vec4(gl_FragCoord.xy, 0.0, 1.0)).xy;
    vec2 inside = step(vec2(acrossAt.x, upAt.x), point) * step(point, vec2(acrossAt.w, upAt.w));
    vec2 texel = vec2(along(point.x, acrossAt, acrossTexel), along(point.y, upAt, upTexel));
    float shown = texture(atlas, texel / vec2(textureSize(atlas, 0))).a;
    result = texture(picture, place) * tint * shown * inside.x * inside.y;
})";

bool Drawing::isWhole() const { return std::ranges::none_of(_held, &AtlasBand::isEvicted); }

void Drawing::letGo() {
    _held.clear();
    _batches.clear();
    _pieces.clear();
}

void Drawing::addAll(PixelRegion& region) const {
    for (const Piece& piece : _pieces) region.add(piece.area);
}

void Drawing::addTexturedAreas(PixelRegion& region) const {
    for (size_t i = 0; i < _batches.size(); ++i)
        if (_batches[i].texture)
            for (const Piece& piece : piecesOf(i)) region.add(piece.area);
}

std::span<const Drawing::Piece> Drawing::piecesOf(size_t batch) const {
    const size_t first = _batches[batch].first / Piece::indexes;
    const size_t end = batch + 1 < _batches.size() ? _batches[batch + 1].first / Piece::indexes : _pieces.size();
    return {_pieces.data() + first, end - first};
}

// Adds the areas where two recordings differ. Equal pieces at the beginning and at the end are skipped. The pieces in
// between are compared one by one if both recordings have the same number of them; otherwise they all count as changed.
void Drawing::addDifferences(std::span<const Piece> before, std::span<const Piece> now, PixelRegion& region) {
    while (!before.empty() && !now.empty() && before.back() == now.back()) {
        before = before.first(before.size() - 1);
        now = now.first(now.size() - 1);
    }
    const bool haveSameCount = before.size() == now.size();
    const auto [old, fresh] = std::ranges::mismatch(before, now);
    before = {old, before.end()};
    now = {fresh, now.end()};
    for (size_t i = 0; i < std::max(before.size(), now.size()); ++i) {
        if (haveSameCount && before[i] == now[i]) continue;
        if (i < before.size()) region.add(before[i].area);
        if (i < now.size()) region.add(now[i].area);
    }
}

DrawingRenderer::Program::Program(std::string_view name, std::string_view pixelSource)
    : shader(name, vertexSource, pixelSource) {
    screen = shader.find("screen");
    pictureSize = shader.find("pictureSize");
    fromScreen = shader.find("fromScreen");
    acrossAt = shader.find("acrossAt");
    acrossTexel = shader.find("acrossTexel");
    upAt = shader.find("upAt");
    upTexel = shader.find("upTexel");
    shader.use();
    Shader::set(shader.find("atlas"), 1);
}

DrawingRenderer::DrawingRenderer() : _plain("interface", plainSource), _masked("masked interface", maskedSource) {}

static bool meet(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.top() && b.y < a.top();
}

void DrawingRenderer::draw(const Drawing& drawing, const Texture& atlas, const RenderTarget& target,
                           std::span<const Rect> areas) {
    if (_layer.width() != target.width() || _layer.height() != target.height()) _layer = {};
    drawing.testsDepth ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glDepthMask(!drawing.testsDepth);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    _program = nullptr;
    size_t layerEnd = 0;  // OntoLayer batches before this index have already been drawn
    for (size_t i = 0; i < drawing._batches.size(); ++i) {
        if (drawing._batches[i].way != Drawing::Way::OntoLayer)
            drawBatch(drawing, i, atlas, target, areas);
        else if (i >= layerEnd)
            layerEnd = fillLayer(drawing, i, atlas, target, areas);
    }
    target.bind();
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

// Draws as many batches onto the layer as fit there without overlapping, because each switch between the layer and the
// target stalls the rendering threads. Returns the index at which it stopped.
size_t DrawingRenderer::fillLayer(const Drawing& drawing, size_t first, const Texture& atlas,
                                  const RenderTarget& target, std::span<const Rect> areas) {
    _layered.clear();
    size_t i = first;
    for (; i < drawing._batches.size(); ++i) {
        const Drawing::Batch& batch = drawing._batches[i];
        if (batch.way != Drawing::Way::OntoLayer) continue;
        if (std::ranges::any_of(_layered, [&batch](const Rect& taken) { return meet(taken, batch.clip); })) break;
        _layered.push_back(batch.clip);
        drawBatch(drawing, i, atlas, target, areas);
    }
    return i;
}

void DrawingRenderer::drawBatch(const Drawing& drawing, size_t index, const Texture& atlas, const RenderTarget& target,
                                std::span<const Rect> areas) {
    const Drawing::Batch& batch = drawing._batches[index];
    findParts(drawing, index, areas);
    if (_parts.empty()) return;
    begin(drawing, batch, atlas, target);
    for (const Part& part : _parts) {
        glScissor(int(part.area.x), int(part.area.y), int(part.area.width), int(part.area.height));
        if (batch.way == Drawing::Way::OntoLayer) glClear(GL_COLOR_BUFFER_BIT);
        for (size_t first = part.first, rest = part.count, count; rest > 0; first += count, rest -= count) {
            count = std::min(rest, Drawing::Piece::mostAtOnce);
            drawing._mesh.draw(batch.first + first * Drawing::Piece::indexes, count * Drawing::Piece::indexes);
        }
    }
}

// For each area, finds the range of the batch's pieces to draw: from the first to the last that overlaps the area. For
// a layer, areas without pieces are included, because they must be cleared.
void DrawingRenderer::findParts(const Drawing& drawing, size_t batch, std::span<const Rect> areas) {
    _parts.clear();
    const std::span<const Drawing::Piece> pieces = drawing.piecesOf(batch);
    const bool isLayer = drawing._batches[batch].way == Drawing::Way::OntoLayer;
    for (const Rect& area : areas) {
        const Rect open = area.intersection(drawing._batches[batch].clip);
        const auto isSeen = [&open](const Drawing::Piece& piece) { return meet(piece.area, open); };
        const auto first = std::ranges::find_if(pieces, isSeen);
        const auto end = std::find_if(pieces.rbegin(), std::make_reverse_iterator(first), isSeen).base();
        if (first != end || (isLayer && open.width > 0))
            _parts.push_back({open, size_t(first - pieces.begin()), size_t(end - first)});
    }
}

void DrawingRenderer::begin(const Drawing& drawing, const Drawing::Batch& batch, const Texture& atlas,
                            const RenderTarget& target) {
    const Program& program = batch.mask < 0 ? _plain : _masked;
    if (_program != &program) {
        _program = &program;
        program.shader.use();
        Shader::set(program.screen, Vec2{float(target.width()), float(target.height())});
    }
    if (batch.mask >= 0) setMask(drawing._masks[size_t(batch.mask)]);
    if (batch.way == Drawing::Way::OntoLayer) {
        if (!_layer.id()) _layer = RenderTarget(target.width(), target.height());
        _layer.bind();
        glClearColor(0, 0, 0, 0);
    } else {
        target.bind();
    }
    const Texture& texture = batch.way == Drawing::Way::FromLayer ? _layer.texture()
                             : batch.texture                      ? *batch.texture
                                                                  : atlas;
    atlas.bind(1);
    texture.bind(0);
    Shader::set(program.pictureSize, Vec2{float(texture.width()), float(texture.height())});
}

void DrawingRenderer::setMask(const Drawing::Mask& mask) const {
    const auto set = [](int place, const float(&values)[4]) {
        Shader::set(place, Color{values[0], values[1], values[2], values[3]});
    };
    Shader::set(_masked.fromScreen, mask.fromScreen);
    set(_masked.acrossAt, mask.across.at);
    set(_masked.acrossTexel, mask.across.texel);
    set(_masked.upAt, mask.up.at);
    set(_masked.upTexel, mask.up.texel);
}
