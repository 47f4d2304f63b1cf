#include "level/pickups/LevelGenericModel.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "level/api/LevelObjectRequests.h"
#include "presentation/assets/AddressableFactory.h"

CONTENT(LevelGenericModel, _artParent, _glideTiming)

void LevelGenericModel::Init(int id, GridVector idPos, WorldSpaceTouchableTypes touchableType) {
    _id = id;
    _idPos = idPos;
    _touchableType = touchableType;
    _canBeTouchedByPlayer = true;
}

void LevelGenericModel::OnDisable() {
    _id = INVALID_ID;
    _glide.stop();
    ReleaseVisuals();
}

void LevelGenericModel::NeedId(const char* purpose) const {
    if (_id != INVALID_ID) return;
    throw Error("[LevelGenericModel] Unable to process {} for '{}', no valid ID has been assigned", purpose,
                object().name);
}

void LevelGenericModel::GlideTo(GridVector idPos) {
    SetPos(idPos);
    _glide.stop();
    _glide = tween(*this, _glideTiming, object().position(), idPos.ToVec3XZ(),
                   [this](Vec3 place) { object().setPosition(place); });
    RefreshWorldUIPosition();
}

// Loads the visuals synchronously, because a few frames later this pooled object might already show a different pickup.
void LevelGenericModel::RefreshVisuals() {
    ReleaseVisuals();
    NeedId("visuals");
    auto answers =
        askAll<RequestedLevelObjectVisualsEvent>(RequestLevelObjectVisualsEvent{_id, _idPos, object().position()});
    if (answers.empty()) {
        return logError("[LevelGenericModel] Unable to process visuals for '{}', no responses were received for {} {}",
                        object().name, _id, _idPos.ToString());
    }
    std::ranges::sort(answers, std::greater(), &RequestedLevelObjectVisualsEvent::Priority);
    for (const RequestedLevelObjectVisualsEvent& answer : answers) {
        LoadVisual(answer.VisualAddress);
        if (answer.Type == DisplayType::Base) break;
    }
}

void LevelGenericModel::LoadVisual(const std::string& address) {
    if (address.find_first_not_of(" \t\r\n") == std::string::npos) return;
    SceneObject& parent = _artParent ? *_artParent : object();
    DynamicMonoManager* visual =
        AddressableFactory::GetPooledAsset(address, object().scope(), &parent, parent.position());
    if (!visual) {
        return logError("[LevelGenericModel] Attempted to load display visuals '{}', but failed to load the model",
                        address);
    }
    visual->object().setLocalPosition({});
    visual->object().setLocalRotation({});
    _visuals.push_back(visual);
}

void LevelGenericModel::ReleaseVisuals() {
    for (const Ref<DynamicMonoManager>& visual : std::exchange(_visuals, {}))
        AddressableFactory::ReturnPooledAsset(visual.get());
}

void LevelGenericModel::RunAnimationTrigger(NameHash trigger) {
    for (const Ref<DynamicMonoManager>& visual : _visuals) {
        if (auto* animator = visual ? visual->GetReference<Animator>() : nullptr) animator->setTrigger(trigger);
    }
}

void LevelGenericModel::OnTouchDown(const Ray&) {
    NeedId("interaction");
    const auto answer =
        ask<RequestedLevelObjectInteractionEvent>(RequestLevelObjectInteractionEvent{_id, _idPos, object().position()});
    if (!answer) {
        return logError(
            "[LevelGenericModel] Put out a call for interaction events for the level object {} {}, but received no "
            "responses",
            _id, _idPos.ToString());
    }
    answer->Callback();
    if (running()) RefreshVisuals();  // the tap may have removed this object
}
