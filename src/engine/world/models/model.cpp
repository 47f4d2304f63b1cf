#include "engine/world/models/model.h"

#include "engine/world/models/shadow.h"

const Mesh& Model::mesh() const {
    if (!_mesh) {
        _mesh = Mesh({VertexField::Float3, VertexField::Normal, VertexField::Color, VertexField::Bytes});
        _mesh->write(vertices.data(), vertices.size() * sizeof(ModelVertex), indexes.data(), indexes.size());
    }
    return *_mesh;
}

const Model& Model::shadow() const {
    if (!_shadow) _shadow = std::make_unique<Model>(makeShadow(*this));
    return *_shadow;
}

void placeJoints(const Model& model, const std::vector<JointPoseOffset>& pose, std::vector<Matrix>& places) {
    places.resize(model.joints.size());
    for (size_t i = 0; i < places.size(); ++i) {
        const Joint& joint = model.joints[i];
        const JointPoseOffset change = i < pose.size() ? pose[i] : JointPoseOffset();
        const Vec3 scale = {joint.scale.x * change.scale.x, joint.scale.y * change.scale.y,
                            joint.scale.z * change.scale.z};
        places[i] =
            joint.base * Matrix::of(joint.at + change.at, Quat::fromEuler(joint.rotation + change.rotation), scale);
        if (joint.parent >= 0) places[i] = places[size_t(joint.parent)] * places[i];
    }
}
