#include "engine/draw/drawing.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/draw/atlas.h"

static constexpr std::string_view vertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 pixel;
layout(location = 2) in vec4 color;
uniform vec2 screen;
uniform vec2 pictureSize;
out vec2 place;
out vec4 tint;
void main() {
    gl_Position = vec4(position.xy / screen * 2.0 - 1.0, position.z, 1.0);
    place = pixel / pictureSize;
    tint = vec4(color.rgb * color.a, color.a);
})";

static constexpr std::string_view plainSource = R"(
in vec2 place;
in vec4 tint;
uniform sampler2D picture;
out vec4 result;
void main() {
    result = texture(picture, place) * tint;
})";

// The mask is a sprite of the atlas, given by its two StretchedSides.
static constexpr std::string_view maskedSource = R"(
in vec2 place;
in vec4 tint;
uniform sampler2D picture;
uniform sampler2D atlas;
uniform mat4x3 fromScreen;
uniform vec4 acrossAt;
uniform vec4 acrossPixel;
uniform vec4 upAt;
uniform vec4 upPixel;
out vec4 result;
float along(float point, vec4 at, vec4 pixel) {
    vec3 shares = clamp((point - at.xyz) / max(at.yzw - at.xyz, 0.0001), 0.0, 1.0);
    return pixel.x + dot(shares, pixel.yzw - pixel.xyz);
}
void main() {
    vec2 point = (fromScreen * vec4(gl_FragCoord.xy, 0.0, 1.0)).xy;
    vec2 inside = step(vec2(acrossAt.x, upAt.x), point) * step(point, vec2(acrossAt.w, upAt.w));
    vec2 pixel = vec2(along(point.x, acrossAt, acrossPixel), along(point.y, upAt, upPixel));
    float shown = texture(atlas, pixel / vec2(textureSize(atlas, 0))).a;
    result = texture(picture, place) * tint * shown * inside.x * inside.y;
})";

bool Drawing::isWhole() const { return std::ranges::none_of(_held, &AtlasBand::isTaken); }

DrawingShaders::Program::Program(std::string_view name, std::string_view pixelSource)
    : shader(name, vertexSource, pixelSource) {
    screen = shader.find("screen");
    pictureSize = shader.find("pictureSize");
    fromScreen = shader.find("fromScreen");
    acrossAt = shader.find("acrossAt");
    acrossPixel = shader.find("acrossPixel");
    upAt = shader.find("upAt");
    upPixel = shader.find("upPixel");
    shader.use();
    Shader::set(shader.find("atlas"), 1);
}

DrawingShaders::DrawingShaders() : _plain("interface", plainSource), _masked("masked interface", maskedSource) {}

void DrawingShaders::draw(const Drawing& drawing, const Texture& atlas, const RenderTarget& target) {
    using Way = Drawing::Way;
    target.bind();
    drawing.testsDepth ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);
    glDepthMask(!drawing.testsDepth);
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    atlas.bind(1);
    const Program* program = nullptr;
    for (size_t i = 0; i < drawing._batches.size(); ++i) {
        const Drawing::Batch& batch = drawing._batches[i];
        const Program& wanted = batch.mask < 0 ? _plain : _masked;
        if (program != &wanted) {
            program = &wanted;
            program->shader.use();
            Shader::set(program->screen, Vec2{float(target.width()), float(target.height())});
        }
        if (batch.mask >= 0) setMask(drawing._masks[batch.mask]);
        if (batch.way == Way::OntoLayer) {
            if (_layer.width() != target.width() || _layer.height() != target.height()) {
                _layer = RenderTarget(target.width(), target.height());
                atlas.bind(1);
            }
            _layer.bind();
        }
        if (batch.way == Way::FromLayer) target.bind();
        const Texture& texture = batch.way == Way::FromLayer ? _layer.texture()
                                 : batch.texture             ? *batch.texture
                                                             : atlas;
        texture.bind(0);
        Shader::set(program->pictureSize, Vec2{float(texture.width()), float(texture.height())});
        glScissor(int(batch.clip.x), int(batch.clip.y), int(batch.clip.width), int(batch.clip.height));
        if (batch.way == Way::OntoLayer) {
            glClearColor(0, 0, 0, 0);
            glClear(GL_COLOR_BUFFER_BIT);
        }
        const bool isLast = i + 1 == drawing._batches.size();
        const size_t end = isLast ? drawing._vertices.indexCount() : drawing._batches[i + 1].first;
        drawing._vertices.draw(batch.first, end - batch.first);
    }
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_BLEND);
}

void DrawingShaders::setMask(const Drawing::Mask& mask) const {
    const auto set = [](int place, const float(&values)[4]) {
        Shader::set(place, Color{values[0], values[1], values[2], values[3]});
    };
    Shader::set(_masked.fromScreen, mask.fromScreen);
    set(_masked.acrossAt, mask.across.at);
    set(_masked.acrossPixel, mask.across.pixel);
    set(_masked.upAt, mask.up.at);
    set(_masked.upPixel, mask.up.pixel);
}
