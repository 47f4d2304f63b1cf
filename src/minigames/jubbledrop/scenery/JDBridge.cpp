#include "minigames/jubbledrop/scenery/JDBridge.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_copies.h"

CONTENT(JDBridgeLineRenderer, startingPoint, curveResolution)
CONTENT(JDBridgeLoad, _bridge, _rider, _weight)
CONTENT(JDSmoothAnchor, Target, Speed)

void JDBridgeLineRenderer::GenerateSmoothPoints(std::span<const Vec3> through, int resolution,
                                                std::vector<Vec3>& points) {
    points.clear();
    for (size_t k = 0; k + 1 < through.size(); ++k) {
        const Vec3 p0 = through[k ? k - 1 : 0], p1 = through[k], p2 = through[k + 1];
        const Vec3 p3 = through[std::min(k + 2, through.size() - 1)];
        for (int i = 0; i <= resolution; ++i) {
            const float t = float(i) / float(std::max(1, resolution));
            points.push_back(0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t * t +
                                     (3 * p1 - p0 - 3 * p2 + p3) * t * t * t));
        }
    }
}

void JDBridgeLineRenderer::Start() {
    controlPoints.push_back(startingPoint);
    for (Hinge* hinge : object().allBelow<Hinge>(false)) controlPoints.push_back(&hinge->object());
    lineRenderer = object().get<LineView>();
}

void JDBridgeLineRenderer::Update() {
    _places.clear();
    for (const Ref<SceneObject>& point : controlPoints) _places.push_back(point->position());
    GenerateSmoothPoints(_places, curveResolution, _points);
    lineRenderer->setPoints(_points);
}

float JDBridgeLineRenderer::HeightAt(float x) const {
    for (size_t i = 1; i < _places.size(); ++i) {
        const Vec3 left = _places[i - 1], right = _places[i];
        if (left.x <= x && x < right.x) return lerp(left.y, right.y, (x - left.x) / (right.x - left.x));
    }
    return startingPoint->position().y;
}

void JDBridgeLoad::Start() {
    for (RigidBody* link : _bridge->object().allBelow<RigidBody>()) _links.push_back(link);
    on(beforePhysicsStep(), &JDBridgeLoad::Press);
}

void JDBridgeLoad::Press() {
    RigidBody* under = nullptr;
    for (const Ref<RigidBody>& link : _links) {
        if (link->object().position().x <= object().position().x) under = link.get();
    }
    if (under) under->addImpulse({0, -_weight * physicsStepSeconds, 0});
}

void JDBridgeLoad::LateUpdate() {
    const Vec3 place = _rider->position();
    _rider->setPosition({place.x, _bridge->HeightAt(place.x), place.z});
}

void JDSmoothAnchor::Update() {
    const Vec3 way = object().position() - Target->position();
    const float step = Speed * float(Game::current().frameTime());
    Target->setPosition(length(way) <= step ? object().position() : Target->position() + normalized(way) * step);
}
