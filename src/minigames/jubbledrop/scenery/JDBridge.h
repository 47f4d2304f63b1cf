#pragma once
#include <span>

#include "engine/scene/scene.h"

class LineView;
class RigidBody;

// Draws a rope through the hinges below its object, with the LineView beside it.
class JDBridgeLineRenderer : public Component {
public:
    // Fills `points` with a Catmull-Rom curve through the given points. Each section from one given point to the next
    // gets `resolution` + 1 points.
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

// Presses down the part of a bridge that lies under its object, and keeps a rider on the bridge as the bridge sags.
class JDBridgeLoad : public Component {
protected:
    void Start() override;
    void LateUpdate() override;

    Ref<JDBridgeLineRenderer> _bridge;
    Ref<SceneObject> _rider;
    float _weight = 0;

private:
    void Press();
    std::vector<Ref<RigidBody>> _links;  // from left to right, each with its origin at its left end
};

// Lets `Target` follow this object.
class JDSmoothAnchor : public Component {
protected:
    void Update() override;

    Ref<SceneObject> Target;
    float Speed = 1;  // units a second
};
