#pragma once
// Vectors, rotations, rectangles and colours: plain values, cheap to include everywhere.

struct Vec2 {
    float x = 0, y = 0;
    friend constexpr bool operator==(Vec2, Vec2) = default;
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) {
        x += o.x;
        y += o.y;
        return *this;
    }
    constexpr Vec2& operator-=(Vec2 o) {
        x -= o.x;
        y -= o.y;
        return *this;
    }
    constexpr Vec2& operator*=(float f) {
        x *= f;
        y *= f;
        return *this;
    }
};
constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
constexpr Vec2 operator*(float f, Vec2 a) { return a * f; }
constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
constexpr float dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

// The scene is left-handed: x points right, y up and z away from the camera. Model files are right-handed: there, z
// points towards the camera; see flipHandedness.
struct Vec3 {
    float x = 0, y = 0, z = 0;
    friend constexpr bool operator==(const Vec3&, const Vec3&) = default;
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3& operator+=(Vec3 o) {
        x += o.x;
        y += o.y;
        z += o.z;
        return *this;
    }
    constexpr Vec3& operator-=(Vec3 o) {
        x -= o.x;
        y -= o.y;
        z -= o.z;
        return *this;
    }
    constexpr Vec3& operator*=(float f) {
        x *= f;
        y *= f;
        z *= f;
        return *this;
    }
};
constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
constexpr Vec3 operator*(float f, Vec3 a) { return a * f; }
constexpr Vec3 operator/(Vec3 a, float f) { return {a.x / f, a.y / f, a.z / f}; }
constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

float length(Vec2 v);
float length(Vec3 v);
Vec2 normalized(Vec2 v);  // the zero vector stays zero
Vec3 normalized(Vec3 v);

// A rotation. Euler angles are in degrees and rotate around the local y, then x, then z axis, as in model files.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    friend constexpr bool operator==(const Quat&, const Quat&) = default;
    static Quat fromEuler(Vec3 degrees);
    static Quat around(Vec3 axis, float degrees);
    static Quat lookAt(Vec3 direction, Vec3 up = {0, 1, 0});  // turns +z towards `direction`
    Vec3 euler() const;                                       // the three angles, each from 0 to 360
    Quat inverse() const { return {-x, -y, -z, w}; }
};
Quat operator*(const Quat& a, const Quat& b);  // applies b first, then a
Vec3 operator*(const Quat& q, Vec3 v);
Quat slerp(const Quat& from, const Quat& to, float share);

// An affine transformation, stored as columns; the implicit last row is (0, 0, 0, 1).
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, at;
    friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
    static Matrix of(Vec3 position, const Quat& rotation, Vec3 scale);
    constexpr Vec3 point(Vec3 p) const { return x * p.x + y * p.y + z * p.z + at; }
    constexpr Vec3 direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
    Matrix inverse() const;  // a singular matrix gives its pseudo-inverse
};
Matrix operator*(const Matrix& a, const Matrix& b);  // applies b first, then a

// Converts between the left-handed space of the scene and the right-handed one of model files and their renderer. The
// same function converts in both directions.
constexpr Vec3 flipHandedness(Vec3 v) { return {v.x, v.y, -v.z}; }
constexpr Matrix flipHandedness(const Matrix& m) {
    return {flipHandedness(m.x), flipHandedness(m.y), -flipHandedness(m.z), flipHandedness(m.at)};
}

struct Ray {
    Vec3 origin, direction;
    // Finds the point where the ray hits a plane. Returns false if the ray runs parallel to the plane or away from it.
    bool meets(Vec3 planePoint, Vec3 planeNormal, Vec3& point) const;
};

// A rectangle, given by its lower left corner and its size; y goes up.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 size() const { return {width, height}; }
    // Returns a corner: 0 is the lower left one, 1 the upper left, 2 the upper right and 3 the lower right.
    constexpr Vec2 corner(int i) const { return {i < 2 ? x : right(), i == 1 || i == 2 ? top() : y}; }
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < top(); }
    Rect intersection(const Rect& other) const;  // empty if the two do not overlap
};

// An RGBA colour with components from 0 to 1, written in files as "#rrggbb" or "#rrggbbaa".
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend constexpr bool operator==(const Color&, const Color&) = default;
    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    static constexpr Color hex(unsigned rrggbb, float alpha = 1) {
        return {((rrggbb >> 16) & 255) / 255.f, ((rrggbb >> 8) & 255) / 255.f, (rrggbb & 255) / 255.f, alpha};
    }
};
constexpr Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

template <class T>
constexpr T lerp(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}
constexpr Color lerp(const Color& f, const Color& t, float s) {
    return {f.r + (t.r - f.r) * s, f.g + (t.g - f.g) * s, f.b + (t.b - f.b) * s, f.a + (t.a - f.a) * s};
}
template <class T>
constexpr T clamp(T value, T low, T high) {
    return value < low ? low : value > high ? high : value;
}

float perlin(float x, float y);  // smooth noise from 0 to 1
