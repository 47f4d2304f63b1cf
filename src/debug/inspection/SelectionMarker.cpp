#include "debug/inspection/SelectionMarker.h"

#include "core/config/ConfigService.h"
#include "debug/DebugSettings.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "presentation/camera/CameraController.h"

CONTENT(DebugSettings, SelectorPrefab, PathMaterial)

static constexpr Vec3 RestingSize{0.3f, 0.3f, 0.3f};

void SelectionMarker::PlaceAt(Vec3 place) {
    if (!_object) {
        _object = &spawn(_configService->GetGlobalConfig<DebugSettings>().SelectorPrefab.Address, *_scope);
        _object->setLocalScale(RestingSize);
    }
    const SceneObject& camera = _camera->WorldCamera->object();
    _object->setPosition(place + normalized(camera.position() - place) - camera.rotation() * Vec3{0, 0, 1});
}

void SelectionMarker::Pulse() {
    _pulse.stop();
    if (!_object) return;
    _pulse = tween(*_object, {.seconds = 0.25, .rounds = 6, .backAndForth = true}, RestingSize, RestingSize * 3,
                   [marker = _object](Vec3 size) { marker->setLocalScale(size); })
                 .inRealTime();
}

void SelectionMarker::Remove() {
    if (_object) _object->destroy();
}
