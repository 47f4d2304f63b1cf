#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/mesh.h"
#include "engine/math/math.h"

struct ModelVertex {
    Vec3 at;  // the place of the vertex, in the space of its joint
    uint32_t normal = 0;
    uint8_t color[3] = {}, ao = 255;  // `ao`: ambient occlusion; 255 where nothing keeps light out
    uint8_t gloss = 0, glow = 0, soft = 0, joint = 0;
};

// A part of a model that clips can move, together with all parts that hang on it.
struct Joint {
    std::string name;
    int parent = -1;  // the index of an earlier joint; -1: none
    Matrix base;      // leads from the parent to the place that `at`, `rotation` and `scale` start from
    Vec3 at, rotation, scale{1, 1, 1};
    Vec3 center, reach;  // the middle and half the size of the box around its own vertices
};

// A model as it is drawn: triangles, and the joints that carry them. All things that look alike share one.
struct Model {
    static constexpr int mostJoints = 40;

    std::vector<Joint> joints;  // the first one is the model itself
    std::vector<ModelVertex> vertices;
    std::vector<uint32_t> indexes;
    size_t outerIndexes = 0;  // how many `indexes`, from the first on, make the outline and the shadow
    Rect foot;                // where the model touches the ground: x and z
    float occlusion = 1;

    const Mesh& mesh() const;     // the triangles on the graphics card, brought there when first needed
    const Model& shadow() const;  // the simpler model that the flat shadow is drawn from; see shadow.h

private:
    mutable std::optional<Mesh> _mesh;
    mutable std::unique_ptr<Model> _shadow;
};

// How a clip changes a joint: `at` and `rotation` are added to the joint's own, `scale` is multiplied with its scale.
struct JointPoseOffset {
    Vec3 at, rotation, scale{1, 1, 1};
};

// Finds for each joint the matrix that leads from its space to the model's. An empty pose is the resting one.
void placeJoints(const Model& model, const std::vector<JointPoseOffset>& pose, std::vector<Matrix>& places);
