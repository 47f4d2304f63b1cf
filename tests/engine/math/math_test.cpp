#include "engine/math/math.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

static void expectNear(Vec3 actual, Vec3 expected, const char* what, float tolerance = 1e-4f) {
    EXPECT_LT(length(actual - expected), tolerance)
        << what << ": " << actual.x << ", " << actual.y << ", " << actual.z << " instead of " << expected.x << ", "
        << expected.y << ", " << expected.z;
}

TEST(Math, EulerAnglesTurnLikeModelFiles) {
    const struct {
        const char* what;
        Vec3 angles, from, to;
    } cases[] = {
        {"y turns the front to the right", {0, 90, 0}, {0, 0, 1}, {1, 0, 0}},
        {"x tips the front down", {90, 0, 0}, {0, 0, 1}, {0, -1, 0}},
        {"z turns the right side up", {0, 0, 90}, {1, 0, 0}, {0, 1, 0}},
        {"z first, then x, then y", {90, 90, 90}, {1, 0, 0}, {1, 0, 0}},
    };
    for (const auto& c : cases) expectNear(Quat::fromEuler(c.angles) * c.from, c.to, c.what);
}

TEST(Math, EulerAnglesAreReadBack) {
    const struct {
        Vec3 angles, read;
    } cases[] = {
        {{0, 0, 0}, {0, 0, 0}},       {{10, 200, 300}, {10, 200, 300}}, {{-30, -40, -50}, {330, 320, 310}},
        {{89, 20, 30}, {89, 20, 30}}, {{90, 70, 30}, {90, 40, 0}},      {{-90, 70, 30}, {270, 100, 0}},
    };
    for (const auto& c : cases) expectNear(Quat::fromEuler(c.angles).euler(), c.read, "angles", 0.02f);
}

TEST(Math, LooksAtAnyDirection) {
    const Vec3 directions[] = {{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-2, 0.1f, 0}, {0, 1, 0}, {0, -3, 0}, {1, -2, -3}};
    for (const Vec3 direction : directions) {
        const Quat turn = Quat::lookAt(direction);
        expectNear(turn * Vec3{0, 0, 1}, normalized(direction), "front");
        EXPECT_GE((turn * Vec3{0, 1, 0}).y, -1e-5f) << "the upper side stays up";
    }
    EXPECT_EQ(Quat::lookAt({}), Quat());
}

TEST(Math, SlerpTakesTheShorterWay) {
    const Quat from = Quat::around({0, 1, 0}, 350), to = Quat::around({0, 1, 0}, 30);
    expectNear(slerp(from, to, 0.25f).euler(), {0, 0, 0}, "a quarter of 40 degrees", 0.01f);
    expectNear(slerp(to, to, 0.5f).euler(), {0, 30, 0}, "no way at all", 0.01f);
}

TEST(Math, MatrixAppliesScaleThenRotationThenPosition) {
    const Matrix matrix = Matrix::of({10, 0, 0}, Quat::fromEuler({0, 90, 0}), {1, 1, 2});
    expectNear(matrix.point({0, 0, 1}), {12, 0, 0}, "point");
    const Matrix both = matrix * Matrix::of({0, 0, 1}, {}, {1, 1, 1});
    expectNear(both.point({0, 5, 0}), matrix.point({0, 5, 1}), "product");
}

TEST(Math, InverseBringsPointsBackEvenWhenFlat) {
    const Quat turn = Quat::fromEuler({10, 20, 30});
    const Matrix flat = Matrix::of({1, 2, 3}, turn, {2, 0, 1});
    const struct {
        const char* what;
        Matrix matrix;
    } cases[] = {
        {"regular", Matrix::of({100, 2, 3}, turn, {0.001f, -2, 1})},
        {"no height", flat},
        {"flat, then turned within", flat * Matrix::of({}, Quat::fromEuler({40, 0, 70}), {1, 3, 1})},
        {"a line", Matrix::of({1, 2, 3}, turn, {0, 0, 5})},
        {"flattened twice", flat * Matrix::of({}, turn, {0, 1, 0})},
        {"a point", Matrix::of({1, 2, 3}, turn, {0, 0, 0})},
        {"next to a point", Matrix::of({}, turn, {1e-22f, 1e-22f, 1e-22f})},
    };
    for (const auto& c : cases) {
        const Matrix inverse = c.matrix.inverse();
        for (const Vec3 point : {Vec3{0, 0, 0}, Vec3{1, 2, -3}, Vec3{-20, 5, 1}}) {
            expectNear(c.matrix.point(inverse.point(c.matrix.point(point))), c.matrix.point(point), c.what, 2e-3f);
        }
    }
    expectNear(flat.inverse().direction(turn * Vec3{0, 1, 0}), {0, 0, 0}, "the lost height");
}

TEST(Math, RayMeetsOnlyPlanesAheadOfIt) {
    Vec3 point;
    const Ray down{{1, 4, 2}, {0, -2, 0}};
    EXPECT_TRUE(down.meets({0, 1, 0}, {0, 1, 0}, point));
    expectNear(point, {1, 1, 2}, "point");
    EXPECT_FALSE(down.meets({0, 5, 0}, {0, 1, 0}, point));
    EXPECT_FALSE(down.meets({0, 0, 0}, {1, 0, 0}, point));
}

TEST(Math, RectanglesIntersect) {
    EXPECT_EQ((Rect{0, 0, 4, 4}.intersection({3, -1, 9, 3})), (Rect{3, 0, 1, 2}));
    EXPECT_EQ((Rect{0, 0, 4, 4}.intersection({4, 0, 1, 1})), Rect());
}

TEST(Math, NoiseIsSmoothAndFillsItsRange) {
    float low = 1, high = 0, step = 0;
    for (float x = -40; x < 40; x += 0.05f) {
        for (float y : {0.f, 3.3f, 1000.f, -7.6f}) {
            const float value = perlin(x, y);
            low = std::min(low, value);
            high = std::max(high, value);
            step = std::max(step, std::abs(perlin(x + 0.01f, y) - value));
        }
    }
    EXPECT_GE(low, 0);
    EXPECT_LE(high, 1);
    EXPECT_LT(low, 0.2f);
    EXPECT_GT(high, 0.8f);
    EXPECT_LT(step, 0.03f);
}
