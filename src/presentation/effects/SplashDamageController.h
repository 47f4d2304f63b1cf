#pragma once
#include "engine/scene/scene.h"
#include "presentation/assets/Material.h"

class DynamicQuad;
class ParticleSystem;

struct JubbleTransformPair {
    Ref<SceneObject> pointA, pointB;
    FIELDS(pointA, pointB)
};

// Shows splash damage as a band of magic that jumps from one pair of points to the next. If a point has a child whose
// name starts with "P_SplashDamageMagic", that child's particles play as well.
class SplashDamageController : public Component {
public:
    void StartSplashDamage();
    void StopSplashDamage();
    void AddJubblePair(SceneObject* a, SceneObject* b) { pairs.push_back({a, b}); }
    void ClearJubblePairs();

protected:
    void Start() override;
    void Update() override;

    std::vector<JubbleTransformPair> pairs;
    float width = 1, sequenceInterval = 0.5f;
    AssetReferenceMaterial material;
    Vec3 offsetA{0, 0.2f, 0}, offsetB{0, 0.2f, 0};
    bool _visualDebugOn = false;  // for debugging: the keys 1 and 2 start and stop the effect

private:
    void StopParticles();

    int _currentIndex = -1;
    float _timer = 0;
    bool _isRunning = false;
    Ref<DynamicQuad> _dynamicQuad;
    Ref<ParticleSystem> _previousParticleA, _previousParticleB;
};
