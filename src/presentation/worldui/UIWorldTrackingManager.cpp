#include "presentation/worldui/UIWorldTrackingManager.h"

#include <algorithm>

#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "presentation/camera/CameraController.h"
#include "presentation/worldui/FloatingLayer.h"
#include "presentation/worldui/MakesWay.h"

CONTENT(UIWorldTrackingManager, worldUIParent, WorldCanvas)

static constexpr double settlingSeconds = 0.5;

static bool hasMoved(Vec3 from, Vec3 to) { return dot(to - from, to - from) >= 1e-10f; }

void UIWorldTrackingManager::Awake() {
    if (worldUIParent) _layers = worldUIParent->allBelow<FloatingLayer>();
    on(Screen::current().onResized, [this] { _screenChanged = true; });
    on(*CoversLevel::OnChanged, [this] { _screenChanged = true; });
}

SceneObject& UIWorldTrackingManager::LayerOf(const std::string& view) const {
    if (_layers.empty()) return *worldUIParent;
    const auto found = std::ranges::find_if(_layers, [&](const FloatingLayer* layer) { return layer->Holds(view); });
    return (found == _layers.end() ? _layers.back() : *found)->object();
}

TrackedUI* UIWorldTrackingManager::Find(const Rectangle* element) {
    const auto found = std::ranges::find_if(Elements, [&](const TrackedUI& each) { return each.UIRect == element; });
    return element && found != Elements.end() ? &*found : nullptr;
}

void UIWorldTrackingManager::UpdatePosition(TrackedUI& element) const {
    if (!element.WorldSpaceTransform || !element.UIRect || !_cameraController->WorldCamera) return;
    element.LastPosition = element.WorldSpaceTransform->position();
    const Vec2 point = _cameraController->WorldCamera->toScreen(element.LastPosition);
    element.UIRect->object().setPosition({point.x, point.y, 0});
    for (const Ref<MakesWay>& part : element.Parts) part->Place();
}

void UIWorldTrackingManager::ForceUpdatePosition(TrackedUI& element) const {
    element.PlacedUntil = Game::current().time() + settlingSeconds;
    UpdatePosition(element);
}

void UIWorldTrackingManager::LateUpdate() {
    if (!_cameraController->WorldCamera) return;
    const Vec3 camera = _cameraController->WorldCamera->object().position();
    const bool allMove = _screenChanged || hasMoved(_lastCameraPosition, camera);
    const double now = Game::current().time();
    bool anyMoves = _lastCount != Elements.size();
    _lastCount = Elements.size();
    for (TrackedUI& element : Elements) {
        const bool moves = allMove || now < element.PlacedUntil ||
                           (element.TrackedState == TrackedState::NonStatic && element.WorldSpaceTransform &&
                            hasMoved(element.LastPosition, element.WorldSpaceTransform->position()));
        if (moves) UpdatePosition(element);
        anyMoves |= moves;
    }
    if (anyMoves && WorldCanvas) {
        for (FloatingLayer* layer : _layers) layer->GiveWay(Elements, WorldCanvas->unit());
    }
    _lastCameraPosition = camera;
    _screenChanged = false;
}
