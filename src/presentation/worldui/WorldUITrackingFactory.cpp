#include "presentation/worldui/WorldUITrackingFactory.h"

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/camera/CameraController.h"
#include "presentation/worldui/MakesWay.h"
#include "presentation/worldui/WorldUITrackingSettings.h"

CONTENT(WorldUITrackingSettings, ManagerPrefab, ALLPreloadedUI)

WorldUITrackingFactory::WorldUITrackingFactory() {
    try {
        SetupFactory();
    } catch (const std::exception& error) {
        logError(" {}", error.what());
    }
    on(_cameraController->OnCameraUpdated, &WorldUITrackingFactory::UpdateCameraActive);
}

void WorldUITrackingFactory::SetupFactory() {
    const auto& settings = _configService->GetGlobalConfig<WorldUITrackingSettings>();
    if (settings.ManagerPrefab.IsSet())
        _manager = spawn(settings.ManagerPrefab.Address, *_scope).get<UIWorldTrackingManager>();
    if (!_manager || !_manager->worldUIParent) {
        _manager = {};
        return logError("[WorldUITrackingFactory] '{}' has no UIWorldTrackingManager", settings.ManagerPrefab.Address);
    }
    on(&WorldUITrackingFactory::UpdateWorldUITrackingVisability);
    on(&WorldUITrackingFactory::DisableUI);
    on([this](const ReturnedFromCelebrationEvent&) {
        if (_manager) _manager->worldUIParent->setActive(true);
    });
    for (const PreLoadedUI& preLoaded : settings.ALLPreloadedUI) {
        for (int i = 0; i < preLoaded.SpawnAmount; ++i) {
            const TrackedUI element = CreateNewUI(preLoaded.UIPrefab.Address);
            element.UIRect->object().setActive(false);
            _pooled[preLoaded.UIPrefab.Address].push_back(element);
        }
    }
}

TrackedUI WorldUITrackingFactory::CreateNewUI(const std::string& address) {
    SceneObject& object = spawn(address, *_scope, &_manager->LayerOf(address));
    object.name = address;
    const std::vector<MakesWay*> parts = object.allBelow<MakesWay>();
    return {.UIRect = &Rectangle::of(object),
            .ToggleableView = object.get<IToggleableView>(),
            .Parts = {parts.begin(), parts.end()}};
}

Rectangle* WorldUITrackingFactory::Attach(const CreateWorldUITracker* trackingData, TrackedState state) {
    if (!trackingData || !trackingData->GetPrefabToTrack().IsSet() || !_manager) return nullptr;
    const std::string& address = trackingData->GetPrefabToTrack().Address;
    std::vector<TrackedUI>& pool = _pooled[address];
    TrackedUI element;
    if (pool.empty()) {
        element = CreateNewUI(address);
    } else {
        element = pool.back();
        pool.pop_back();
        element.UIRect->object().setActive(true);
    }
    element.WorldSpaceTransform = &trackingData->object();
    element.TrackedState = state;
    element.PlacedUntil = 0;
    if (state == TrackedState::Static) {
        _manager->ForceUpdatePosition(element);
    } else {
        _manager->UpdatePosition(element);
    }
    _manager->Elements.push_back(element);
    return element.UIRect.get();
}

void WorldUITrackingFactory::ReturnWorldUI(Rectangle* element) {
    TrackedUI* found = _manager ? _manager->Find(element) : nullptr;
    if (!found) return;
    const TrackedUI returned = *found;
    *found = _manager->Elements.back();
    _manager->Elements.pop_back();
    element->object().setActive(false);
    _pooled[element->object().name].push_back(returned);
}

void WorldUITrackingFactory::ForceUpdatePosition(Rectangle* element) {
    if (TrackedUI* found = _manager ? _manager->Find(element) : nullptr) _manager->ForceUpdatePosition(*found);
}

void WorldUITrackingFactory::UpdateCameraActive(bool active) {
    if (_manager && _manager->WorldCanvas) _manager->WorldCanvas->setEnabled(active);
}

void WorldUITrackingFactory::UpdateWorldUITrackingVisability(const UpdateWorldUIVisuabilityEvent& message) {
    _fog = message;
    for (const TrackedUI& element : _manager->Elements) ShowFog(element);
}

void WorldUITrackingFactory::ShowFog(const Rectangle* element) {
    if (const TrackedUI* found = _manager ? _manager->Find(element) : nullptr) ShowFog(*found);
}

void WorldUITrackingFactory::ShowFog(const TrackedUI& element) const {
    if (!element.ToggleableView || !element.WorldSpaceTransform) return;
    element.ToggleableView->SetCanSee(_fog.ForceShow ||
                                      _fog.AllowedViewZPos >= element.WorldSpaceTransform->position().z);
}

void WorldUITrackingFactory::DisableUI(const PlayEndLevelCelebrationEvent&) {
    if (_manager) _manager->worldUIParent->setActive(false);
}
