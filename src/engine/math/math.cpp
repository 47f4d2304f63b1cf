#include "engine/math/math.h"

#include <algorithm>
#include <cmath>

static constexpr float pi = 3.14159265f;

float length(Vec2 v) { return std::sqrt(dot(v, v)); }
float length(Vec3 v) { return std::sqrt(dot(v, v)); }

Vec2 normalized(Vec2 v) {
    const float size = length(v);
    return size > 0 ? v / size : Vec2();
}

Vec3 normalized(Vec3 v) {
    const float size = length(v);
    return size > 0 ? v / size : Vec3();
}

static float dot(const Quat& a, const Quat& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

static Quat normalized(const Quat& q) {
    const float size = std::sqrt(dot(q, q));
    return size > 0 ? Quat{q.x / size, q.y / size, q.z / size, q.w / size} : Quat();
}

Quat Quat::fromEuler(Vec3 degrees) {
    return around({0, 1, 0}, degrees.y) * around({1, 0, 0}, degrees.x) * around({0, 0, 1}, degrees.z);
}

Quat Quat::around(Vec3 axis, float degrees) {
    const float half = degrees * pi / 360;
    const Vec3 part = normalized(axis) * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quat Quat::lookAt(Vec3 direction, Vec3 up) {
    const Vec3 z = normalized(direction);
    if (z == Vec3()) return {};
    Vec3 side = cross(up, z);
    if (length(side) < 1e-5f * length(up)) side = cross(std::abs(z.y) < 0.9f ? Vec3{0, 1, 0} : Vec3{0, 0, -z.y}, z);
    const Vec3 x = normalized(side), y = cross(z, x);
    // There are four ways to compute a quaternion from these axes. The most precise one divides by the largest
    // component.
    const float parts[] = {1 + x.x - y.y - z.z, 1 - x.x + y.y - z.z, 1 - x.x - y.y + z.z, 1 + x.x + y.y + z.z};
    switch (std::max_element(parts, parts + 4) - parts) {
        case 0: return normalized(Quat{parts[0], x.y + y.x, z.x + x.z, y.z - z.y});
        case 1: return normalized(Quat{x.y + y.x, parts[1], y.z + z.y, z.x - x.z});
        case 2: return normalized(Quat{z.x + x.z, y.z + z.y, parts[2], x.y - y.x});
        default: return normalized(Quat{y.z - z.y, z.x - x.z, x.y - y.x, parts[3]});
    }
}

Vec3 Quat::euler() const {
    const Vec3 right = *this * Vec3{1, 0, 0}, up = *this * Vec3{0, 1, 0}, front = *this * Vec3{0, 0, 1};
    const float level = length(Vec2{right.y, up.y});
    // Gimbal lock: when looking straight up or down, the y angle includes the rotation around z.
    const bool isGimbalLocked = level < 1e-4f;
    const Vec3 angles{std::atan2(-front.y, level),
                      isGimbalLocked ? std::atan2(-right.z, right.x) : std::atan2(front.x, front.z),
                      isGimbalLocked ? 0 : std::atan2(right.y, up.y)};
    const auto degrees = [](float angle) {
        const float turned = angle * 180 / pi;
        return turned < 0 ? std::fmod(turned + 360, 360.f) : turned;
    };
    return {degrees(angles.x), degrees(angles.y), degrees(angles.z)};
}

Quat operator*(const Quat& a, const Quat& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 operator*(const Quat& q, Vec3 v) {
    const Vec3 axis{q.x, q.y, q.z}, turned = cross(axis, v) * 2;
    return v + turned * q.w + cross(axis, turned);
}

Quat slerp(const Quat& from, const Quat& to, float share) {
    const float cosine = dot(from, to);
    const float sign = cosine < 0 ? -1 : 1;  // takes the shorter arc
    float a = 1 - share, b = share;
    if (const float angle = std::acos(std::min(std::abs(cosine), 1.f)); angle > 1e-3f) {
        a = std::sin(a * angle) / std::sin(angle);
        b = std::sin(b * angle) / std::sin(angle);
    }
    b *= sign;
    return normalized(Quat{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b});
}

Matrix Matrix::of(Vec3 position, const Quat& rotation, Vec3 scale) {
    return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
}

Matrix operator*(const Matrix& a, const Matrix& b) {
    return {a.direction(b.x), a.direction(b.y), a.direction(b.z), a.point(b.at)};
}

// Returns the matrix with these rows that moves `at` to the origin.
static Matrix fromRows(Vec3 a, Vec3 b, Vec3 c, Vec3 at) {
    return {{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {-dot(a, at), -dot(b, at), -dot(c, at)}};
}

Matrix Matrix::inverse() const {
    const Vec3 a = cross(y, z), b = cross(z, x), c = cross(x, y);
    const float volume = dot(x, a);
    if (std::abs(volume) > 1e-6f * length(x) * length(y) * length(z)) {
        return fromRows(a / volume, b / volume, c / volume, at);
    }
    // The matrix is singular: it flattens space. Return its pseudo-inverse (the least-squares solution) instead.
    const float size = dot(x, x) + dot(y, y) + dot(z, z);
    const float area = dot(a, a) + dot(b, b) + dot(c, c);
    if (size == 0) return fromRows({}, {}, {}, at);
    if (area <= 1e-6f * size * size) return fromRows(x / size, y / size, z / size, at);
    const auto row = [&](Vec3 v) { return (v * size - x * dot(v, x) - y * dot(v, y) - z * dot(v, z)) / area; };
    return fromRows(row(x), row(y), row(z), at);
}

bool Ray::meets(Vec3 planePoint, Vec3 planeNormal, Vec3& point) const {
    const float speed = dot(direction, planeNormal);
    const float distance = dot(planePoint - origin, planeNormal);
    if (speed == 0 || distance / speed < 0) return false;
    point = origin + direction * (distance / speed);
    return true;
}

Rect Rect::intersection(const Rect& other) const {
    const float left = std::max(x, other.x), bottom = std::max(y, other.y);
    const float width = std::min(right(), other.right()) - left, height = std::min(top(), other.top()) - bottom;
    return width > 0 && height > 0 ? Rect{left, bottom, width, height} : Rect();
}

// Returns the contribution of a grid point to the noise at the offset (x, y) from it. Each grid point has a
// pseudo-random gradient in one of eight directions.
static float slope(long column, long row, float x, float y) {
    static constexpr float diagonal = 0.70710678f;
    static constexpr Vec2 directions[] = {{1, 0},  {diagonal, diagonal},   {0, 1},  {-diagonal, diagonal},
                                          {-1, 0}, {-diagonal, -diagonal}, {0, -1}, {diagonal, -diagonal}};
    unsigned mix = unsigned(column) * 0x9E3779B1u ^ unsigned(row) * 0x85EBCA77u;
    mix = (mix ^ mix >> 15) * 0x2C1B3C6Du;
    return dot(directions[mix >> 29], {x, y});
}

float perlin(float x, float y) {
    const float column = std::floor(x), row = std::floor(y);
    const long c = long(column), r = long(row);
    x -= column;
    y -= row;
    const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float below = lerp(slope(c, r, x, y), slope(c + 1, r, x - 1, y), ease(x));
    const float above = lerp(slope(c, r + 1, x, y - 1), slope(c + 1, r + 1, x - 1, y - 1), ease(x));
    return clamp(0.5f + lerp(below, above, ease(y)) * 0.70710678f, 0.f, 1.f);
}
