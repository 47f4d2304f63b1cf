#include "engine/world/models/builder.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/bounding_box.h"
#include "engine/world/models/mistake_log.h"
#include "engine/world/models/shape.h"

static constexpr size_t mostVertices = 40000;
static constexpr int mostParts = 2000;
static constexpr int deepestNesting = 40;
static constexpr float widest = 1000;

// Returns the JSON of the violet box that stands in for missing and broken models.
static Json missingModel() {
    Json text;
    std::string error;
    Json::parse(R"({"nodes": [{"shape": "box", "size": [0.7, 0.7, 0.7], "bevel": 0.1, "color": "#e020ff"}]})", text,
                error);
    return text;
}

namespace {

// A shape with normals and colours, ready to be placed once or several times.
struct Part {
    struct Corner {
        Vec3 at, normal;
        Color color;
    };
    std::vector<Corner> corners;
    std::vector<uint32_t> indexes;
    uint8_t gloss = 0, glow = 0, soft = 0;
};

}  // namespace

static uint8_t toByte(float share) { return uint8_t(std::lround(clamp(share, 0.f, 1.f) * 255)); }

static Part makePart(NodeReader& node, float detail) {
    const Shape shape = makeShape(node, detail);
    // At low detail, segments meet at sharper angles, which should still look smooth.
    const float crease = node.number("crease", 60 / std::clamp(detail, 0.7f, 1.f));
    const std::vector<Vec3> normals = cornerNormals(shape, node.flag("facet", false) ? 0 : crease);
    const Color color = node.color("color", {}), top = node.color("top", color);
    float lowest = shape.points[0].y, highest = lowest;
    for (Vec3 p : shape.points) lowest = std::min(lowest, p.y), highest = std::max(highest, p.y);

    Part part;
    part.gloss = toByte(node.number("gloss", 0.12f));
    part.glow = toByte(node.number("glow", 0));
    part.soft = toByte(node.number("soft", 0));
    constexpr uint32_t none = ~0u;
    std::vector<uint32_t> newest(shape.points.size(), none), older;  // linked lists of each point's corners
    for (size_t i = 0; i < normals.size(); ++i) {
        const Shape::Triangle& triangle = shape.triangles[i / 3];
        const uint32_t point = triangle.corners[i % 3];
        const Vec3 at = shape.points[point];
        const float height = highest > lowest ? (at.y - lowest) / (highest - lowest) : 0;
        const Color mixed = lerp(color, top, height * height * (3 - 2 * height));
        const Part::Corner corner = {at, normals[i], triangle.second ? shape.second : mixed};
        uint32_t found = newest[point];
        while (found != none && (dot(part.corners[found].normal, corner.normal) < 0.9999f ||
                                 part.corners[found].color != corner.color)) {
            found = older[found];
        }
        if (found == none) {
            found = uint32_t(part.corners.size());
            part.corners.push_back(corner);
            older.push_back(newest[point]);
            newest[point] = found;
        }
        part.indexes.push_back(found);
    }
    return part;
}

namespace {

// Builds a model from its nodes, and from those of the models that it uses.
class ModelBuilder {
public:
    ModelBuilder(const ModelTexts& texts, float detail, MistakeLog& mistakes)
        : _texts(texts), _detail(detail), _mistakes(mistakes) {
        _model.joints.emplace_back();
    }
    Model build(std::string_view name, const Json& variables);

private:
    // Where a node is placed: its joint, its transform in the joint's space, and whether it is mirrored.
    struct Place {
        int joint = 0;
        Matrix matrix;
        bool mirrored = false;
        int depth = 0;
        bool inner = false;
    };

    void addModel(std::string_view name, const Json& text, const ModelVariables& outer, const Place& place);
    void addNode(const Json& json, const ModelVariables& outer, const Place& parent);
    void addUsed(NodeReader& node, const Place& place);
    void addPart(const Part& part, const Place& place);
    void addJoint(const std::string& name, Place& place, const Matrix& base, Vec3 at, Vec3 rotation, Vec3 scale);
    bool measure(const std::vector<Matrix>& places);

    const ModelTexts& _texts;
    const float _detail;
    MistakeLog& _mistakes;
    Model _model;
    std::vector<uint32_t> _innerIndexes;
    int _parts = 0;
    std::vector<std::string> _open;  // a stack of the models being built, to detect one that uses itself
};

}  // namespace

Model ModelBuilder::build(std::string_view name, const Json& variables) {
    if (const auto found = _texts.find(name); found == _texts.end()) {
        addModel(name, missingModel(), {}, {});
    } else {
        ModelVariables given;
        for (const Json::Member& member : variables.members()) given.set(member.name, member.value);
        addModel(name, found->second, given, {});
        NodeReader reader(found->second, given, _mistakes);
        reader.member("nodes"), reader.member("vars");  // read here so that they are not logged as unknown
        _model.occlusion = reader.number("ao", 1);
        const std::vector<float> foot = reader.numbers("foot");
        if (foot.size() == 2) _model.foot = {-foot[0], -foot[1], 2 * foot[0], 2 * foot[1]};
    }
    _model.outerIndexes = _model.indexes.size();
    _model.indexes.insert(_model.indexes.end(), _innerIndexes.begin(), _innerIndexes.end());
    std::vector<Matrix> places;
    placeJoints(_model, {}, places);
    if (!measure(places)) return {};
    return std::move(_model);
}

void ModelBuilder::addModel(std::string_view name, const Json& text, const ModelVariables& outer, const Place& place) {
    ModelVariables variables = outer;
    for (const Json::Member& member : text["vars"].members())
        if (!outer.find(member.name)) variables.set(member.name, variables.fill(member.value));
    _open.emplace_back(name);
    for (const Json& node : text["nodes"].items()) addNode(node, variables, place);
    _open.pop_back();
}

void ModelBuilder::addNode(const Json& json, const ModelVariables& outer, const Place& parent) {
    ModelVariables variables = outer;
    for (const Json::Member& member : json["vars"].members()) variables.set(member.name, outer.fill(member.value));
    NodeReader node(json, variables, _mistakes);
    node.member("vars");  // read here so that it is not logged as unknown
    if (parent.depth > deepestNesting || _model.vertices.size() > mostVertices || ++_parts > mostParts) {
        node.mistake(json, "the model is too large; the rest is left out");
        return;
    }

    const Vec3 at = node.vector("at"), rotation = node.vector("rot"), scale = node.scale("scale");
    const std::string name = node.text("name");
    const Json& mirror = node.member("mirror");
    const Json& children = node.member("children");
    int copies = 1;
    float start = 0, radius = 0;
    if (node.has("ring")) {
        NodeReader ring(node.member("ring"), variables, _mistakes);
        copies = ring.count("count", 1, 64);
        start = ring.number("start", 0);
        radius = ring.number("radius", 0);
    }
    const bool shaped = node.has("shape"), inner = parent.inner || node.flag("inner", false);
    const Part part = shaped ? makePart(node, _detail) : Part();

    for (int side = 0; side < (mirror.isNull() ? 1 : 2); ++side) {
        Place place = parent;
        place.mirrored = parent.mirrored != (side == 1);
        ++place.depth;
        place.inner = inner;
        const float sign = place.mirrored ? -1 : 1;
        const Vec3 turned = {rotation.x, sign * rotation.y, sign * rotation.z};
        const Vec3 moved = {sign * at.x, at.y, at.z};
        for (int i = 0; i < copies; ++i) {
            Matrix base = parent.matrix;
            Vec3 offset = moved;
            if (node.has("ring")) {
                const Quat around = Quat::fromEuler({0, sign * (start + 360.f * i / copies), 0});
                base = base * Matrix::of(moved, around, {1, 1, 1});
                offset = {0, 0, radius};
            }
            place.joint = parent.joint;
            place.matrix = base * Matrix::of(offset, Quat::fromEuler(turned), scale);
            if (!name.empty()) {
                const bool renamed = side == 1 && mirror.isText();
                if (_model.joints.size() < Model::mostJoints)
                    addJoint(renamed ? mirror.asText() : name, place, base, offset, turned, scale);
                else
                    node.mistake(node.member("name"), format("'{}' does not move: there are too many joints", name));
            }
            if (shaped) addPart(part, place);
            if (node.has("use")) addUsed(node, place);
            for (const Json& child : children.items()) addNode(child, variables, place);
        }
    }
}

void ModelBuilder::addJoint(const std::string& name, Place& place, const Matrix& base, Vec3 at, Vec3 rotation,
                            Vec3 scale) {
    Joint joint;
    joint.name = name;
    joint.parent = place.joint;
    joint.base = base;
    joint.at = at;
    joint.rotation = rotation;
    joint.scale = scale;
    place.joint = int(_model.joints.size());
    place.matrix = {};
    _model.joints.push_back(std::move(joint));
}

void ModelBuilder::addUsed(NodeReader& node, const Place& place) {
    const std::string name = node.text("use");
    if (name == "none" || name.empty()) return;
    const auto found = _texts.find(name);
    const bool circle = std::find(_open.begin(), _open.end(), name) != _open.end();
    if (found != _texts.end() && !circle) {
        addModel(name, found->second, node.variables(), place);
        return;
    }
    node.mistake(node.member("use"), format(circle ? "'{}' uses itself" : "there is no model '{}'", name));
    addModel(name, missingModel(), node.variables(), place);
}

void ModelBuilder::addPart(const Part& part, const Place& place) {
    const Matrix& m = place.matrix;
    const Vec3 x = cross(m.y, m.z), y = cross(m.z, m.x), z = cross(m.x, m.y);
    const bool inverted = dot(m.x, x) < 0;
    const float side = place.mirrored ? -1 : 1;
    const uint32_t first = uint32_t(_model.vertices.size());
    for (const Part::Corner& corner : part.corners) {
        Vec3 normal = normalized(x * (side * corner.normal.x) + y * corner.normal.y + z * corner.normal.z);
        if (inverted) normal = -normal;
        ModelVertex vertex;
        vertex.at = m.point({side * corner.at.x, corner.at.y, corner.at.z});
        vertex.normal = packNormal(normal);
        vertex.color[0] = toByte(corner.color.r);
        vertex.color[1] = toByte(corner.color.g);
        vertex.color[2] = toByte(corner.color.b);
        vertex.gloss = part.gloss;
        vertex.glow = part.glow;
        vertex.soft = part.soft;
        vertex.joint = uint8_t(place.joint);
        _model.vertices.push_back(vertex);
    }
    const bool reversed = place.mirrored != inverted;
    std::vector<uint32_t>& indexes = place.inner ? _innerIndexes : _model.indexes;
    for (size_t i = 0; i < part.indexes.size(); i += 3) {
        indexes.push_back(first + part.indexes[i]);
        indexes.push_back(first + part.indexes[i + (reversed ? 2 : 1)]);
        indexes.push_back(first + part.indexes[i + (reversed ? 1 : 2)]);
    }
}

// Calculates the joints' bounding boxes. Also calculates the area where the model touches the ground, unless the model
// file specifies it. Returns false if the model has no parts or is absurdly large.
bool ModelBuilder::measure(const std::vector<Matrix>& places) {
    std::vector<BoundingBox> extents(places.size());
    BoundingRect foot;  // x and z
    for (const ModelVertex& vertex : _model.vertices) {
        extents[vertex.joint].include(vertex.at);
        const Vec3 resting = places[vertex.joint].point(vertex.at);
        if (!(length(resting) < widest)) return false;
        if (resting.y < 0.25f) foot.include({resting.x, resting.z});
    }
    for (size_t i = 0; i < places.size(); ++i) {
        const auto& [low, high] = extents[i];
        if (low.x > high.x) continue;
        _model.joints[i].center = (low + high) * 0.5f;
        _model.joints[i].reach = (high - low) * 0.5f;
    }
    if (_model.foot == Rect() && foot.low.x <= foot.high.x) _model.foot = foot.rect();
    return !_model.indexes.empty();
}

Model buildModel(const ModelTexts& texts, std::string_view name, const Json& variables, float detail,
                 MistakeLog& mistakes) {
    Model model = ModelBuilder(texts, detail, mistakes).build(name, variables);
    if (!model.indexes.empty()) return model;
    mistakes.add(texts.find(name)->second, format("'{}' has no parts, or is wider than {}", name, widest));
    return ModelBuilder({}, detail, mistakes).build(name, {});
}
