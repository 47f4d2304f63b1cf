#include "engine/world/thing.h"

#include <algorithm>
#include <cmath>

#include "engine/world/models/library.h"
#include "engine/world/world.h"

Thing::Thing(World& world, std::string_view model, const Json& variables, float detailApart)
    : _world(world), _detailApart(detailApart) {
    setModel(model, variables);
    _world.add(*this);
}

Thing::~Thing() { _world.remove(*this); }

void Thing::setModel(std::string_view model, const Json& variables) {
    _model = &_world.models().model(model, variables, _detailApart ? _detailApart : _world.detail());
    _changed = _isContactShadowChanged = true;
}

void Thing::setPlace(const Matrix& place) {
    if (_place == place) return;
    _changed = _isContactShadowChanged = true;
    _place = place;
}

void Thing::setCopies(const std::vector<Matrix>& places) {
    if (_copies == places) return;
    _changed = _isContactShadowChanged = true;
    _copies = places;
}

void Thing::setPose(const std::vector<JointPoseOffset>& pose) {
    _pose = pose;
    _changed = true;
}

void Thing::setVisible(bool visible) {
    if (_visible == visible) return;
    _changed = _fresh = _isContactShadowChanged = true;
    _visible = visible;
}

void Thing::setOutline(float width, Color color) {
    _changed |= _outlineWidth != width || !(_outlineColor == color);
    _outlineWidth = width;
    _outlineColor = color;
}

void Thing::setShadow(bool shadow) {
    _changed |= _shadow != shadow;
    _shadow = shadow;
}

void Thing::setContactShadow(bool contact) {
    if (_contactShadow == contact) return;
    _changed = _isContactShadowChanged = true;
    _contactShadow = contact;
}

void Thing::setLively(bool lively) {
    if (_lively == lively) return;
    _changed = _isContactShadowChanged = true;
    _lively = lively;
}

void Thing::setFlash(float share) {
    _changed |= _flash != share;
    _flash = share;
}

void Thing::setInFront(bool inFront) {
    if (_inFront == inFront) return;
    _changed = _isContactShadowChanged = true;
    _inFront = inFront;
}

void Thing::setApart(float detail) {
    if (_detailApart == detail) return;
    _changed = _isContactShadowChanged = true;
    _detailApart = detail;
}

void Thing::update() {
    placeJoints(*_model, _pose, _joints);
    _extent = {};
    for (size_t i = 0; i < _joints.size(); ++i) {
        Matrix& m = _joints[i];
        m = _place * m;
        const Joint& joint = _model->joints[i];
        if (joint.reach == Vec3()) continue;
        const Vec3 center = m.point(joint.center), r = joint.reach;
        const auto reach = [r](float x, float y, float z) {
            return std::abs(x) * r.x + std::abs(y) * r.y + std::abs(z) * r.z;
        };
        const Vec3 half = {reach(m.x.x, m.y.x, m.z.x), reach(m.x.y, m.y.y, m.z.y), reach(m.x.z, m.y.z, m.z.z)};
        _extent.include(center - half, center + half);
    }
    if (_copies) includeCopies();
}

// Calculates the bounding box of all copies. Each copy counts as a sphere, so its rotation does not matter.
void Thing::includeCopies() {
    const Vec3 middle = (low() + high()) / 2;
    const float radius = length(high() - low()) / 2;
    _extent = {};
    for (const Matrix& copy : *_copies) {
        const Vec3 at = copy.point(middle);
        const float r = radius * std::sqrt(std::max({dot(copy.x, copy.x), dot(copy.y, copy.y), dot(copy.z, copy.z)}));
        _extent.include(at - Vec3{r, r, r}, at + Vec3{r, r, r});
    }
}
