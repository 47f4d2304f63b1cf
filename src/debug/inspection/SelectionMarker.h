#pragma once
#include "engine/animation/tween.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class CameraController;
class ConfigService;

// Marks the inspected object by showing a gumdrop in front of it.
class SelectionMarker : public LivingObject {
public:
    ~SelectionMarker() override { end(); }

    void PlaceAt(Vec3 place);
    void Pulse();
    void Remove();
    SceneObject* Object() const { return _object.get(); }

private:
    Ref<SceneObject> _object;
    Motion _pulse;
    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CameraController> _camera;
};
