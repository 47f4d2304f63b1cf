#include "engine/world/models/model.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/world/models/clip.h"
#include "engine/world/models/library.h"
#include "engine/world/models/node.h"
#include "support/content_folder.h"
#include "support/log_recorder.h"

namespace {

// Measurements of a model in its rest pose.
struct Measures {
    size_t triangles = 0;
    Vec3 low{99, 99, 99}, high{-99, -99, -99};
    float volume = 0;  // correct only for closed shapes whose faces all point outwards
};

}  // namespace

static Measures measure(const Model& model) {
    Measures result;
    std::vector<Matrix> places;
    placeJoints(model, {}, places);
    std::vector<Vec3> points;
    for (const ModelVertex& vertex : model.vertices) {
        const Vec3 p = places[vertex.joint].point(vertex.at);
        result.low = {std::min(result.low.x, p.x), std::min(result.low.y, p.y), std::min(result.low.z, p.z)};
        result.high = {std::max(result.high.x, p.x), std::max(result.high.y, p.y), std::max(result.high.z, p.z)};
        points.push_back(p);
    }
    result.triangles = model.indexes.size() / 3;
    for (size_t i = 0; i < model.indexes.size(); i += 3) {
        const Vec3 a = points[model.indexes[i]], b = points[model.indexes[i + 1]], c = points[model.indexes[i + 2]];
        result.volume += dot(a, cross(b, c)) / 6;
    }
    return result;
}

namespace {

struct ShapeCase {
    const char* node;
    size_t triangles;
    Vec3 low, high;
    float volume;
};

}  // namespace

TEST(Model, ShapesHaveTheirSizeAndAreClosed) {
    const ShapeCase cases[] = {
        {R"("shape": "box", "size": [2, 1, 1], "bevel": 0)", 12, {-1, 0, -0.5f}, {1, 1, 0.5f}, 2},
        {R"("shape": "box", "size": [2, 1, 1], "bevel": 0.1)", 44, {-1, 0, -0.5f}, {1, 1, 0.5f}, 1.93f},
        {R"("shape": "box", "size": [2, 1, 1], "bevel": 0.1, "bevelSegments": 4)",
         236,
         {-1, 0, -0.5f},
         {1, 1, 0.5f},
         1.96f},
        {R"("shape": "box", "size": [1, 1, 1], "bevel": 0, "taper": 0.5, "pivot": 1)",
         12,
         {-0.5f, -1, -0.5f},
         {0.5f, 0, 0.5f},
         0.58f},
        {R"("shape": "sphere", "radius": 1, "segments": 32)", 960, {-1, -1, -1}, {1, 1, 1}, 4.1f},
        {R"("shape": "capsule", "radius": 0.5, "height": 2, "segments": 32)",
         1024,
         {-0.5f, 0, -0.5f},
         {0.5f, 2, 0.5f},
         1.3f},
        {R"("shape": "cylinder", "radius": 1, "height": 1, "segments": 32, "bevel": 0)",
         128,
         {-1, 0, -1},
         {1, 1, 1},
         3.12f},
        {R"("shape": "cone", "radius": 1, "height": 1, "segments": 32, "bevel": 0.01)",
         256,
         {-1, 0, -1},
         {1, 1, 1},
         1.04f},
        {R"("shape": "torus", "radius": 1, "tubeRadius": 0.2, "segments": 32, "tubeSegments": 16)",
         1024,
         {-1.2f, -0.2f, -1.2f},
         {1.2f, 0.2f, 1.2f},
         0.76f},
        {R"("shape": "lathe", "profile": [[0, 0], [1, 0], [1, 2], [0, 2]], "segments": 4)",
         16,
         {-1, 0, -1},
         {1, 2, 1},
         4},
        {R"("shape": "extrude", "outline": [[0, 0], [0, 2], [1, 1], [2, 2], [2, 0]], "depth": 1)",
         16,
         {0, 0, -0.5f},
         {2, 2, 0.5f},
         3},
        {R"("shape": "extrude", "star": [5, 1, 0.5], "depth": 1, "bevel": 0.1)",
         76,
         {-0.951f, -0.809f, -0.5f},
         {0.951f, 1, 0.5f},
         1.41f},
        {R"("shape": "tube", "path": [[0, 0, 0], [0, 1, 0]], "radii": [0.5], "tubeSegments": 32)",
         256,
         {-0.5f, -0.4f, -0.5f},
         {0.5f, 1.4f, 0.5f},
         1.13f},
        // The faces of mirrored parts must still point outwards.
        {R"("shape": "box", "bevel": 0, "at": [2, 0, 0], "mirror": true)", 24, {-2.5f, 0, -0.5f}, {2.5f, 1, 0.5f}, 2},
        {R"("shape": "box", "bevel": 0, "scale": [-1, 2, 1])", 12, {-0.5f, 0, -0.5f}, {0.5f, 2, 0.5f}, 2},
        {R"("shape": "box", "bevel": 0, "ring": {"count": 4, "radius": 2})", 48, {-2.5f, 0, -2.5f}, {2.5f, 1, 2.5f}, 4},
    };
    for (const ShapeCase& each : cases) {
        SCOPED_TRACE(each.node);
        const LogRecorder log;
        const ContentFolder content({{"models/test.json", R"({"m": {"nodes": [{)" + std::string(each.node) + "}]}}"}});
        ModelLibrary library;
        const Measures found = measure(library.model("m"));
        EXPECT_EQ(found.triangles, each.triangles);
        EXPECT_LT(length(found.low - each.low) + length(found.high - each.high), 0.02f)
            << found.low.x << ' ' << found.low.y << ' ' << found.low.z << " to " << found.high.x << ' ' << found.high.y
            << ' ' << found.high.z;
        EXPECT_NEAR(found.volume, each.volume, 0.01f * each.volume);
        EXPECT_EQ(log.text(), "");
    }
}

TEST(Model, ColoursAreDarkenedAndLightened) {
    const struct {
        const char* text;
        bool valid;
        Color color;
    } cases[] = {
        {"#ff8000", true, {1, 0.502f, 0}},
        {"*1 #ff8000", true, {1, 0.502f, 0}},
        {"*0.5 #ff8000", true, {0.6f, 0.221f, 0}},  // each channel c becomes 0.6 · c^1.45
        {"*1.5 #ff8000", true, {1, 0.751f, 0.5f}},
        {"*0.5 *1.5 #000000", true, {0.22f, 0.22f, 0.22f}},
        {"#ff80", false, {}},
        {"*x #ff8000", false, {}},
        {"*1 ", false, {}},
        {"", false, {}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.text);
        Color color;
        EXPECT_EQ(readModelColor(each.text, color), each.valid);
        if (!each.valid) continue;
        EXPECT_NEAR(color.r, each.color.r, 0.002f);
        EXPECT_NEAR(color.g, each.color.g, 0.002f);
        EXPECT_NEAR(color.b, each.color.b, 0.002f);
    }
}

TEST(Model, VariablesReachAllBelowAndOwnOnesFillGaps) {
    const ContentFolder content({{"models/test.json", R"({
        "hat": {"vars": {"a": "#00ff00", "b": "#0000ff"}, "nodes": [
            {"shape": "box", "color": "$a"}, {"shape": "box", "color": "$b"}]},
        "head": {"vars": {"a": "#ff0000", "top": "hat"}, "nodes": [
            {"use": "$top"},
            {"vars": {"a": "*0.5 $a"}, "children": [{"use": "$top"}]}]}})"}});
    ModelLibrary library;
    const auto colors = [&](const Json& variables) {
        std::string result;
        for (const ModelVertex& vertex : library.model("head", variables).vertices) {
            std::string color = format("{} {} {}, ", vertex.color[0], vertex.color[1], vertex.color[2]);
            if (!result.ends_with(color)) result += color;
        }
        return result;
    };
    EXPECT_EQ(colors({}), "255 0 0, 0 0 255, 153 0 0, 0 0 255, ");
    Json variables = Json::object();
    variables.set("a", "#ffffff");
    variables.set("b", "#000000");
    EXPECT_EQ(colors(variables), "255 255 255, 0 0 0, 153 153 153, 0 0 0, ");
}

TEST(Model, BrokenTextsAreNamedAndLeaveSomethingToSee) {
    const struct {
        const char* nodes;
        const char* message;
    } cases[] = {
        {R"({"shape": "bxo"})", "models/test.json:3: there is no shape 'bxo'"},
        {R"({"use": "nobody"})", "models/test.json:3: there is no model 'nobody'"},
        {R"({"use": "m"})", "models/test.json:3: 'm' uses itself"},
        {R"({"shape": "box", "name": "leg", "ring": {"count": 41}})", "'leg' does not move: there are too many joints"},
        {R"({"shape": "box", "children": [{"use": "other"}]})", "models/test.json:5: 'm' uses itself"},
        {R"({"shape": "box", "colr": "#ffffff"})", "models/test.json:3: 'colr' has no meaning here"},
        {R"({"shape": "box", "color": "$fur"})", "models/test.json:3: 'color': there is no variable $fur"},
        {R"({"shape": "box", "size": [1, "2", 3]})", "models/test.json:3: 'size' must be three numbers"},
        {R"({"shape": "sphere", "segments": 5000})", "models/test.json:3: 'segments' must be from 0 to"},
        {R"({"shape": "box", "scale": 5000})", "models/test.json:2: 'm' has no parts, or is wider than"},
        {"", "models/test.json:2: 'm' has no parts"},
        {R"({"ring": {"count": 64}, "children": [{"ring": {"count": 64}, "children": [{"ring": {"count": 64},
             "shape": "box"}]}]})",
         "the model is too large"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.nodes);
        const LogRecorder log;
        const ContentFolder content({{"models/test.json", R"({
            "m": {"nodes": [
                )" + std::string(each.nodes) + R"(
            ]},
            "other": {"nodes": [{"use": "m"}]}})"}});
        ModelLibrary library;
        EXPECT_GE(library.model("m").indexes.size(), 36u);
        EXPECT_TRUE(log.has(each.message)) << log.text();
    }
}

TEST(Clip, MovesJointsWithEasingAndWaves) {
    const ContentFolder content({{"models/test.json", R"({
        "m": {"nodes": [{"name": "armL", "mirror": "armR", "at": [-1, 2, 0], "rot": [0, 0, 10], "shape": "box"}]},
        "wave": {"length": 2, "tracks": {
            "armL": {"atY": [[0, 0], [1, 8], [2, 0, "in"]], "rotZ": 5},
            "armR": {"atZ": {"wave": [3, 1, 0.25, 1]}, "rotZ": 5, "squash": 4}}}})"}});
    ModelLibrary library;
    const Model& model = library.model("m");
    const Clip& clip = *library.clip("wave");
    ASSERT_EQ(model.joints.size(), 3u);
    const Joint &left = model.joints[1], &right = model.joints[2];
    EXPECT_EQ(right.name, "armR");
    EXPECT_EQ(right.at, (Vec3{1, 2, 0}));
    EXPECT_EQ(right.rotation.z, -left.rotation.z);

    std::vector<JointPoseOffset> pose;
    const struct {
        double time;
        float leftY, rightZ;
    } cases[] = {{0, 0, 4}, {0.5, 4, 1}, {0.25, 1.25f, 3.121f}, {1, 8, -2}, {1.5, 7, 1}, {2.5, 4, 1}, {-1.5, 4, 1}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.time);
        poseClip(model, clip, each.time, pose);
        EXPECT_NEAR(pose[1].at.y, each.leftY, 0.001f);
        EXPECT_NEAR(pose[2].at.z, each.rightZ, 0.001f);
    }
    EXPECT_EQ(pose[2].rotation.z, 5) << "a clip's values are not mirrored";
    EXPECT_EQ(pose[2].scale, (Vec3{0.5f, 4, 0.5f}));
}

TEST(Model, ItsShadowHasFewTrianglesAndTheSameForm) {
    const ContentFolder content{{"models/test.json", R"({
        "box": {"nodes": [{"shape": "box", "size": [0.8, 0.8, 0.8], "bevel": 0.05, "bevelSegments": 4}]},
        "rod": {"nodes": [{"shape": "capsule", "radius": 0.04, "height": 1, "segments": 16}]},
        "ball": {"nodes": [{"shape": "sphere", "radius": 0.4, "segments": 24}]},
        "coin": {"nodes": [{"shape": "cylinder", "radius": 0.1, "height": 0.02, "segments": 24}]}})"}};
    ModelLibrary library;
    for (const char* name : {"box", "rod", "ball", "coin"}) {
        SCOPED_TRACE(name);
        const Measures whole = measure(library.model(name)), shadow = measure(library.model(name).shadow());
        EXPECT_LT(shadow.triangles, whole.triangles * 2 / 3);
        const Vec3 size = whole.high - whole.low, left = shadow.high - shadow.low;
        EXPECT_GT(std::min({left.x / size.x, left.y / size.y, left.z / size.z}), 0.7f);
    }
}
