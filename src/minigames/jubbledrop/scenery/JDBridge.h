#pragma once
#include <span>

#include "engine/scene/scene.h"

class LineView;
class RigidBody;

// Draws a curved rope through the hinges below its object, using the LineView on the same object.
class JDBridgeLineRenderer : public Component {
public:
    // Fills `points` with a Catmull-Rom curve through the control points `through`. Each section between two control
    // points gets `resolution` + 1 points.
    static void GenerateSmoothPoints(std::span<const Vec3> through, int resolution, std::vector<Vec3>& points);
    float HeightAt(float x) const;

protected:
    void Start() override;
    void Update() override;

    Ref<SceneObject> startingPoint;
    int curveResolution = 20;

private:
    Ref<LineView> lineRenderer;
    std::vector<Ref<SceneObject>> controlPoints;
    std::vector<Vec3> _places, _points;
};

// Pushes down the bridge segment underneath its object, and keeps a rider on the surface of the sagging bridge.
class JDBridgeLoad : public Component {
protected:
    void Start() override;
    void LateUpdate() override;

    Ref<JDBridgeLineRenderer> _bridge;
    Ref<SceneObject> _rider;
    float _weight = 0;

private:
    void Press();
    // The bridge's segments from left to right, each with its origin at its left end.
    std::vector<Ref<RigidBody>> _links;
};

// Moves `Target` towards this object.
class JDSmoothAnchor : public Component {
protected:
    void Update() override;

    Ref<SceneObject> Target;
    float Speed = 1;  // units per second
};
