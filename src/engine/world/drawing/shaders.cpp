#include "engine/world/drawing/shaders.h"

// Lighting is calculated in linear space, with a gamma of 2. Shaded and occluded surfaces become more saturated instead
// of grey.
//
// The software renderer fetches a uniform again for every pixel. So the vertex shaders of things read most uniforms,
// and pass on what the pixel shaders need.
const char* const sceneSource = R"(
layout(std140) uniform Scene {
    mat4 toClip, toShadows;
    vec4 light, shadowLight, toCamera, halfway;
    vec4 key, sky, bounce, haze;
    vec4 strengths;  // strength of rim light and shadows; first and last row of the haze
    vec4 tileA, tileB, seam, bank;
    vec4 movingShadow, contact;
    vec4 pale, paleColumns;
};

// Returns the fog in front of a point: its colour (premultiplied), and how much of the surface is seen through it.
vec4 veilAt(vec3 place, float paleness) {
    float pallor = paleness * smoothstep(paleColumns.x, paleColumns.y, abs(place.x - paleColumns.z));
    float hazy = smoothstep(strengths.z, strengths.w, -place.z);
    return vec4(mix(pale.rgb * pallor, haze.rgb, hazy), (1.0 - pallor) * (1.0 - hazy));
}
)";

#define FINISH \
    R"(
uniform sampler2DShadow shadows;

#ifdef HARD_SHADOWS
float shadowAt(vec3 place) { return 1.0 - texture(shadows, place); }
#else
// Averages four samples, which gives shadows a soft edge about 0.07 world units wide.
float shadowAt(vec3 place) {
    vec2 x = vec2(0.03 * toShadows[0].x, 0.01 * toShadows[2].y), y = vec2(-0.01 * toShadows[0].x, 0.03 * toShadows[2].y);
    return 1.0 - 0.25 * (texture(shadows, place + vec3(x, 0)) + texture(shadows, place - vec3(x, 0)) +
                         texture(shadows, place + vec3(y, 0)) + texture(shadows, place - vec3(y, 0)));
}
#endif

vec3 finish(vec3 c) {
    vec3 e = min(sqrt(c), 1.0);
    e = mix(e, e * e * (3.0 - 2.0 * e), 0.22);
    return mix(vec3(dot(e, vec3(0.3, 0.59, 0.11))), e, 1.12);
}
)"

#define JOINTS \
    R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in uvec4 material;  // gloss, glow, softness, joint index
uniform mat4x3 joints[40];
)"

const char* const thingVertex = JOINTS R"(
#ifdef COPIES
layout(location = 4) in mat4x3 copy;
#endif
uniform float occlusion, flash;
out vec3 shaded, lit;  // the colour in shadow, and what direct light adds to it
out vec3 facing;       // the normal, in a space whose z axis is the halfway vector
out vec3 shadowPlace;
out vec4 veil;         // haze and flash: premultiplied colour, and how much is seen through them
flat out vec4 shine;   // the colour of the highlight, and the strength of shadows

void main() {
    mat4x3 m = joints[material.w];
#ifdef COPIES
    m = copy * mat4(m);
#endif
    vec3 place = m * vec4(at, 1), a = color.rgb * color.rgb;
    vec3 n = normalize(cross(m[1], m[2]) * normal.x + cross(m[2], m[0]) * normal.y + cross(m[0], m[1]) * normal.z);
    float gloss = float(material.x) / 255.0, glow = float(material.y) / 255.0, soft = float(material.z) / 255.0;
    float covered = 0.375 * exp(-4.5 * max(place.y, 0.0)) * (1.0 - n.y);
    float o = max(0.12, color.a - occlusion * covered);

    float w = 0.25 + 0.65 * soft;
    float q = clamp((dot(n, light.xyz) + w) / (1.0 + w), 0.0, 1.0);
    float k = q * q * (2.0 - q);
    vec3 around = a * mix(bounce.rgb, sky.rgb, (n.y + 1.0) / 2.0) * (1.0 + 0.8 * soft) * (0.4 + 0.6 * o);
    float edge = 1.0 - max(dot(n, toCamera.xyz), 0.0);
    float rim = strengths.x * edge * edge * edge * (0.35 + 0.65 * clamp(n.y + 0.3, 0.0, 1.0)) * o;
    float hard = (1.0 - soft) * (1.0 - glow);
    shaded = around * mix(1.25 * a, vec3(1), 0.45 * o) + rim;
    shaded = mix(mix(shaded, a * (0.9 + 0.14 * k), soft), 1.15 * a, glow);
    lit = hard * k * (a * key.rgb * (0.75 + 0.25 * o) + around * (1.0 - 1.25 * a) * 0.55 * o);
    shine = vec4(hard * gloss * key.rgb, strengths.y * (1.0 - soft));

    vec3 side = normalize(cross(halfway.xyz, vec3(1, 0, 0)));
    facing = n * mat3(side, cross(halfway.xyz, side), halfway.xyz);
    veil = veilAt(place, 1.0 - soft);  // less haze on soft surfaces: clouds are already pale
    veil = vec4(mix(veil.rgb, vec3(1), flash), veil.a * (1.0 - flash));
    shadowPlace = (toShadows * vec4(place + n * 0.04, 1)).xyz;
    gl_Position = toClip * vec4(place, 1);
}
)";

const char* const thingPixel = FINISH R"(
in vec3 shaded, lit, facing, shadowPlace;
in vec4 veil;
flat in vec4 shine;
out vec4 result;

void main() {
    float s = 1.0 - shine.w * shadowAt(shadowPlace);
    float h = max(normalize(facing).z, 0.0), h4 = h * h * h * h, h16 = h4 * h4 * h4 * h4, h64 = h16 * h16 * h16 * h16;
    vec3 c = shaded + s * (lit + shine.rgb * (0.16 * h16 + 0.6 * h64 * h64));
    result = vec4(finish(c) * veil.a + veil.rgb, 1);
}
)";

const char* const groundVertex = R"(
layout(location = 0) in vec2 corner;
uniform vec4 area;  // x, z, width, depth
out vec3 place;

void main() {
    place = vec3(area.x + corner.x * area.z, 0, area.y + corner.y * area.w);
    gl_Position = toClip * vec4(place, 1);
}
)";

const char* const groundPixel = FINISH R"(
in vec3 place;
out vec4 result;

float random(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

void main() {
    float row = -place.z;
    // 0.5003, not 0.5: a seam may run exactly through pixel centres, where rounding errors would pick the cell.
    vec2 cell = floor(vec2(place.x, row) + 0.5003), f = vec2(place.x, row) - cell;
    vec2 corner = abs(f) - 0.5 + 0.16;
    float d = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - 0.16;

    float odd = mod(cell.x + cell.y, 2.0);
    vec3 a = mix(tileA.rgb, tileB.rgb, 0.5 * odd + 0.4 * random(cell));
    float e = smoothstep(-0.045, -0.015, d);
    a = mix(a, seam.rgb, e * seam.a);
    a *= 1.0 + 0.42 * seam.a * smoothstep(-0.1, -0.05, d) * (1.0 - e) * (f.y - f.x);
    if (cell.x < 0.0 || cell.x > 6.0) a = bank.rgb;
    a *= mix(vec3(1, 0.945, 0.885), vec3(1), 0.5 + 0.5 * sin(0.39 * (row - 1.5)));
    float s = 1.0 - strengths.y * shadowAt((toShadows * vec4(place, 1)).xyz);
    vec3 c = a * (0.92 * key.rgb * s + sky.rgb * mix(a, vec3(1), 0.75));
    vec4 veil = veilAt(place, 1.0);
    result = vec4(finish(c) * veil.a + veil.rgb, 1);
}
)";

const char* const contactShadowVertex = R"(
layout(location = 0) in vec2 corner;
layout(location = 1) in vec4 foot;  // centre x and z, half the width and depth
layout(location = 2) in vec4 soft;  // sideways direction (x and z), reach beyond the foot, strength
out vec2 offset;
out float seen;
flat out vec4 shape;  // half the width and depth, reach, strength

void main() {
    shape = vec4(foot.zw, soft.zw);
    offset = (corner * 2.0 - 1.0) * (foot.zw + soft.z);
    vec3 place = vec3(foot.x + offset.x * soft.x - offset.y * soft.y, 0.005,
                      foot.y + offset.x * soft.y + offset.y * soft.x);
    seen = veilAt(place, 1.0).a;
    gl_Position = toClip * vec4(place, 1);
}
)";

const char* const contactShadowPixel = R"(
in vec2 offset;
in float seen;
flat in vec4 shape;
out vec4 result;

void main() {
    float radius = 0.9 * min(shape.x, shape.y), reach = shape.z;
    vec2 corner = abs(offset) - shape.xy + radius;
    float d = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - radius;
    float near = clamp(1.0 - (d + 0.35 * reach) / (1.35 * reach), 0.0, 1.0);
    result = vec4(mix(vec3(1), contact.rgb, shape.w * near * near * seen), 1);
}
)";

const char* const flatShadowVertex = JOINTS R"(
out vec3 shade;

void main() {
    vec3 place = joints[material.w] * vec4(at, 1);
    place -= shadowLight.xyz * (place.y / shadowLight.y);
    shade = mix(vec3(1), movingShadow.rgb, veilAt(place, 1.0).a);
    gl_Position = toClip * vec4(place.x, 0.01, place.z, 1);
}
)";

const char* const flatShadowPixel = R"(
in vec3 shade;
out vec4 result;
void main() { result = vec4(shade, 1); }
)";

const char* const outlineVertex = JOINTS R"(
uniform vec3 push;  // clip-space offset: sideways, upwards, back
uniform vec4 lineColor;
out vec3 line;

void main() {
    mat4x3 m = joints[material.w];
    vec3 place = m * vec4(at, 1);
    vec3 n = cross(m[1], m[2]) * normal.x + cross(m[2], m[0]) * normal.y + cross(m[0], m[1]) * normal.z;
    vec4 veil = veilAt(place, 1.0);
    line = lineColor.rgb * veil.a + veil.rgb;
    gl_Position = toClip * vec4(place, 1);
    vec2 outwards = normalize((mat3(toClip) * n).xy / push.xy + 1e-9);
    gl_Position.xyz += vec3(outwards * push.xy, push.z);
}
)";

const char* const outlinePixel = R"(
in vec3 line;
out vec4 result;
void main() { result = vec4(line, 1); }
)";

const char* const shadowMapVertex = JOINTS R"(
void main() { gl_Position = toClip * vec4(joints[material.w] * vec4(at, 1), 1); }
)";

const char* const shadowMapPixel = "void main() {}";

const char* const pictureVertex = R"(
layout(location = 0) in vec2 corner;
uniform vec4 area;  // the part of the picture to draw, in texture coordinates
out vec2 place;

void main() {
    place = area.xy + corner * area.zw;
    gl_Position = vec4(corner * 2.0 - 1.0, 0, 1);
}
)";

const char* const picturePixel = R"(
in vec2 place;
uniform sampler2D picture;
out vec4 result;
void main() { result = texture(picture, place); }
)";

const char* const resolveVertex = R"(
layout(location = 0) in vec2 corner;
uniform vec4 area;
void main() { gl_Position = vec4((area.xy + corner * area.zw) * 2.0 - 1.0, 0, 1); }
)";

const char* const resolvePixel = R"(
uniform highp sampler2DMS samples;
layout(location = 0) out vec4 result;
layout(location = 1) out vec4 same;  // a second copy, when rendering to two targets

void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 sum = texelFetch(samples, pixel, 0);
    for (int i = 1; i < SAMPLES; ++i) sum += texelFetch(samples, pixel, i);
    result = sum / float(SAMPLES);
    same = result;
}
)";

const char* const copySamplePixel = R"(
uniform highp sampler2DMS samples, depths;
uniform ivec3 from;  // offset from the target's pixels to the source's, and the index of the sample
out vec4 result;

void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy) + from.xy;
    result = texelFetch(samples, pixel, from.z);
    gl_FragDepth = texelFetch(depths, pixel, from.z).r;
}
)";

const char* const fullscreenVertex = R"(
layout(location = 0) in vec2 corner;
void main() { gl_Position = vec4(corner * 2.0 - 1.0, 0, 1); }
)";

#define STORE \
    R"(
uniform highp sampler2DMS colors;
uniform ivec3 place;  // the impostor's first pixel on the target, its stored width, and its number of pixels
uniform ivec2 from;   // the impostor's lower left corner on the multisampled frame
out vec4 result;

// Returns the column and row of the impostor pixel to store here. Discards pixels outside the impostor.
ivec2 columnAndRow() {
    int index = int(gl_FragCoord.y) * 1024 + int(gl_FragCoord.x) - place.x;
    if (index < 0 || index >= place.z) discard;
    int row = int((float(index) + 0.5) / float(place.y));
    return ivec2(index - row * place.y, row);
}
)"

// Resolves a pixel's non-empty samples. The upper four bits of the alpha channel store a mask of these samples. The
// lower four store the depth of the last one, relative to the thing's nearest and farthest point.
const char* const storeImpostorPixel = STORE R"(
uniform highp sampler2DMS depths;
uniform vec2 ends;

void main() {
    ivec2 pixel = from + columnAndRow();
    vec4 sum = vec4(0);
    int covered = 0, last = 0;
    for (int i = 0; i < 4; ++i) {
        vec4 color = texelFetch(colors, pixel, i);
        if (color.a == 0.0) continue;
        sum += color;
        covered |= 1 << i;
        last = i;
    }
    float depth = texelFetch(depths, pixel, last).r;
    int step = int(clamp((depth - ends.x) / (ends.y - ends.x), 0.0, 1.0) * 15.0);
    result = vec4(sum.rgb / max(sum.a, 1.0), float(covered << 4 | step) / 255.0);
}
)";

const char* const drawImpostorVertex = R"(
layout(location = 0) in vec4 places;  // position on the frame, and in the impostor, in pixels
layout(location = 1) in vec4 stored;  // first pixel on the page, stored width, nearest and farthest depth
layout(location = 2) in float page;
uniform vec2 frameSize;
uniform highp sampler2DArray pages;
out vec2 pixel;
flat out vec4 source;
flat out int layer;

void main() {
    pixel = places.zw;
    source = stored;
    layer = int(page) % textureSize(pages, 0).z;
    gl_Position = vec4(places.xy / frameSize * 2.0 - 1.0, 0, 1);
}
)";

const char* const drawImpostorPixel = R"(
in vec2 pixel;
flat in vec4 source;
flat in int layer;
uniform highp sampler2DArray pages;
out vec4 result;

void main() {
    int index = int(source.x) + int(pixel.y) * int(source.y) + int(pixel.x);
    vec4 color = texelFetch(pages, ivec3(index & 1023, index >> 10, layer), 0);
    int stored = int(color.a * 255.0 + 0.5);
    if (stored < 16) discard;
    gl_SampleMask[0] = stored >> 4;
    gl_FragDepth = mix(source.z, source.w, float(stored & 15) / 15.0);
    result = vec4(color.rgb, 1);
}
)";

// Stores only a mask of the samples that a shadow covers in each pixel. One pixel of the page holds the masks of four
// neighbouring pixels.
const char* const storeImpostorShadowPixel = STORE R"(
void main() {
    ivec2 pixel = from + columnAndRow() * ivec2(4, 1);
    for (int k = 0; k < 4; ++k) {
        int covered = 0;
        for (int i = 0; i < 4; ++i)
            if (texelFetch(colors, pixel + ivec2(k, 0), i).a != 0.0) covered |= 1 << i;
        result[k] = float(covered) / 255.0;
    }
}
)";

const char* const drawImpostorShadowPixel = R"(
in vec2 pixel;
flat in vec4 source;
flat in int layer;
uniform highp sampler2DArray pages;
uniform vec4 shade;
out vec4 result;

void main() {
    int index = int(source.x) + int(pixel.y) * int(source.y) + int(pixel.x) / 4;
    int covered = int(texelFetch(pages, ivec3(index & 1023, index >> 10, layer), 0)[int(pixel.x) & 3] * 255.0 + 0.5);
    if (covered == 0) discard;
    gl_SampleMask[0] = covered;
    result = vec4(mix(shade.rgb, vec3(1), source.z), 1);
}
)";
