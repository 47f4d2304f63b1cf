#include "level/markers/MovableMarkerModelBase.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/world/model_view.h"
#include "level/api/ITargetInfoProvider.h"
#include "level/api/MarkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/markers/IMovableMarkerView.h"
#include "level/markers/MovableMarkerSettingsBase.h"
#include "level/markers/MovableMarkersResolutionHandler.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/dress/AccessoryManager.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/worldui/WorldUITrackingFactory.h"

// Returns the lerp factor for this frame. `usual` is the factor at 60 frames per second.
static float shareOfWay(float usual) {
    return 1 - std::pow(1 - clamp(usual, 0.f, 1.f), 60 * float(Game::current().realFrameTime()));
}

void MovableMarkerModelBase::Init(int id, const MovableMarkerSettingsBase& globalSettings) {
    _id = id;
    _settings = &globalSettings;
    _canBeTouchedByPlayer = true;
    _isTouched = _isDragging = _isMergeAble = false;
    _fingerCell = ToGridVector(object().position());
    CreateUI();
    FaceCamera();
    _turn.finish();
}

void MovableMarkerModelBase::CreateUI() {
    if (_markerUI) return;
    _markerUI = _worldUITrackingFactory->CreateWorldUITracking<IMovableMarkerView>(markerUITracker.get(),
                                                                                   TrackedState::NonStatic);
    if (_markerUI) _markerUI->SetBackgroundUI(false);  // the badge is pooled, and the pet may have used it before
}

void MovableMarkerModelBase::Clear() {
    _id = -1;
    _isTouched = _isDragging = false;
    OnTouched = {};
    OnPickedUp = {};
    OnPat = {};
    OnPutDown = {};
    _mergeTarget = {};
    if (artTransform) artTransform->setActive(true);
    HideDrop();
    if (highlightParticle) highlightParticle->Kill();
    ReturnAllCharacterAssets();
    DestroyUI();
}

void MovableMarkerModelBase::DestroyUI() {
    if (_markerUI) _worldUITrackingFactory->ReturnWorldUI(_markerUI->RectTransform());
    _markerUI = nullptr;
}

void MovableMarkerModelBase::ReturnAllCharacterAssets() {
    for (const auto& effect : {mergingParticle, revealsParticle}) {
        if (effect) effect->DestroyDynamicParticle();
    }
    _animator.RemoveAnimator();
    if (!_currentInstanceVisuals) return;
    CastShadow(true);
    for (const Outline& own : std::exchange(_outlines, {})) {
        if (own.model) own.model->setOutline(own.width, own.color);
    }
    if (auto* accessories = _currentInstanceVisuals->GetReference<AccessoryManager>()) accessories->RemoveAccessories();
    AddressableFactory::ReturnPooledAsset(_currentInstanceVisuals.get(), true);
    _currentInstanceVisuals = {};
}

// Finds the ground position that the finger points to. If the player grabs a marker by its hat, the finger is already
// over the cell behind. So the drag starts at the marker's own position, and shifts to the point under the finger as
// the finger moves away.
bool MovableMarkerModelBase::FollowTouch(const Ray& ray) {
    static constexpr float aimHeight = 0.2f;  // between the ground and the middle of a worker
    Vec3 held, aimed;
    if (!ray.meets({0, _grip.y, 0}, {0, 1, 0}, held)) return false;
    ray.meets({0, std::min(_grip.y, aimHeight), 0}, {0, 1, 0}, aimed);
    _finger = lerp(held, aimed, std::min(length(held - _grip), 1.f));
    _finger.y = 0;
    return true;
}

void MovableMarkerModelBase::OnTouchDown(const Ray& touchInputRay) {
    OnTouched();
    _isTouched = true;
    _originPosition = object().position();
    if (!touchInputRay.meets(_originPosition, {0, 0, 1}, _grip) || _grip.y < 0) _grip = _originPosition;
    if (FollowTouch(touchInputRay)) OnTouchBegan();
    ReportFinger();
}

bool MovableMarkerModelBase::IsClearPath(GridVector from, GridVector to) const {
    return _gridStateInfoProvider->IsClearPathBetweenGridPositions(from, to);
}

void MovableMarkerModelBase::ReportFinger() {
    const GridVector previous = std::exchange(_fingerCell, ToGridVector(_finger));
    publish(OnMarkerDestinationPositionUpdatedEvent{this, previous, _fingerCell, _finger});
}

void MovableMarkerModelBase::OnDragUpdate(const Ray& touchInputRay) {
    // The drag was cancelled, the model was returned to its pool, or the pet was touched while off the grid.
    if (!_isTouched) return;
    if (FollowTouch(touchInputRay)) {
        if (!_isDragging) {
            StartDrag();
            HoldInFront(touchInputRay);
        }
        const Vec3 position = object().position();
        object().setPosition(position + (_finger - position) * shareOfWay(_settings->DragLerpSpeed));
    }
    ReportFinger();
    if (_isDragging) ShowDrop(_resolutionHandler->Drag());
}

void MovableMarkerModelBase::StartDrag() {
    _isDragging = true;
    OnPickedUp();
    _animator.SetBoolAnimation(DragBoolAnimParamId(), true);
    if (dropMarkerParticle) {
        dropMarkerParticle->object().setPosition(_originPosition);
        dropMarkerParticle->Play();
    }
    FaceCamera();
    OnDragStarted();
}

// Moves the marker towards the camera during a drag, so that nothing hides it. The camera is orthographic, so the
// marker's position on screen does not change. Its shadow would be misplaced, so it is turned off.
void MovableMarkerModelBase::HoldInFront(const Ray& sight) {
    static constexpr float nearer = 6;  // enough to clear any building
    if (artTransform) artTransform->setLocalPosition(normalized(sight.direction) * -nearer);
    CastShadow(false);
}

void MovableMarkerModelBase::CastShadow(bool shown) {
    if (!_currentInstanceVisuals) return;
    if (auto* body = _currentInstanceVisuals->GetReference<ModelView>()) body->setShadows(shown, shown);
}

void MovableMarkerModelBase::ShowDrop(const MarkerDrag& drag) {
    ShowMergeTarget(drag.Partner.get());
    if (!dropMarkerParticle) return;
    SceneObject& mark = dropMarkerParticle->object();
    const Vec3 place = drag.Landing.ToVec3XZ();
    if (drag.Landing == _fingerCell && drag.Landing != drag.Origin) {
        mark.setPosition(lerp(mark.position(), place, shareOfWay(0.25f)));
        if (dropDirectionParticle) dropDirectionParticle->Kill();
    } else {
        mark.setPosition(place);
        ShowDropDirection(drag);
    }
}

void MovableMarkerModelBase::ShowDropDirection(const MarkerDrag& drag) {
    if (!dropDirectionParticle) return;
    const auto target = _resolutionHandler->PlannedWorkCell();
    if (!target) return dropDirectionParticle->Kill();
    dropDirectionParticle->object().setPosition(drag.Landing.ToVec3XZ());
    dropDirectionParticle->object().setRotation(Quat::lookAt((*target - drag.Landing).ToVec3XZ()));
    dropDirectionParticle->Play();
}

void MovableMarkerModelBase::ShowMergeTarget(MovableMarkerInstanceBase* found) {
    if (found && _mergeTarget == found) return;
    // Needed even if _mergeTarget is null: if the previous target was destroyed, the dragged marker is still hidden.
    ResetLastMergeableInstance();
    if (!found) return;
    _mergeTarget = found;
    if (artTransform) artTransform->setActive(false);
    found->SetMergeHovering(true);
}

void MovableMarkerModelBase::ResetLastMergeableInstance() {
    if (artTransform && !artTransform->active()) {
        artTransform->setActive(true);
        _animator.SetBoolAnimation(DragBoolAnimParamId(), true);
    }
    if (_mergeTarget) _mergeTarget->SetMergeHovering(false);
    _mergeTarget = {};
}

void MovableMarkerModelBase::OnTouchUp(const Ray&) {
    if (!std::exchange(_isTouched, false)) return;
    ResetLastMergeableInstance();
    _animator.SetBoolAnimation(DragBoolAnimParamId(), false);
    ReportFinger();
    OnPutDown(_resolutionHandler->EqualBelow());
    _isDragging = false;
    HideDrop();
    publish(OnMarkerDroppedByPlayerEvent{this, ToGridVector(_originPosition), _fingerCell});
}

void MovableMarkerModelBase::HideDrop() {
    if (artTransform) artTransform->setLocalPosition({});
    CastShadow(true);
    for (const auto& effect : {dropMarkerParticle, dropDirectionParticle}) {
        if (effect) effect->Kill();
    }
}

void MovableMarkerModelBase::CancelDrag() {
    _finger = _originPosition;
    MovableMarkerModelBase::OnTouchUp({});
}

void MovableMarkerModelBase::FaceArt(Vec3 direction) {
    static constexpr double turnSeconds = 0.15;
    if (!artTransform) return;
    _turn.stop();
    // The direction is negated because models face the camera (-z) when they are not rotated.
    _turn = tween(*this, {turnSeconds}, artTransform->rotation(), Quat::lookAt(-direction),
                  [this](const Quat& rotation) { artTransform->setRotation(rotation); });
}

void MovableMarkerModelBase::RefreshLevelBadge(int levelIndex) {
    if (_markerUI) _markerUI->RefreshLevel(levelIndex);
}

void MovableMarkerModelBase::TriggerAnimation(NameHash trigger) {
    _animator.TriggerAnimation(trigger);
    if (trigger != NormalLevelUpAnimId()) return;
    if (_markerUI) _markerUI->ShowLevelUp();
    if (revealsParticle) revealsParticle->Play();
}

void MovableMarkerModelBase::PlayNormalLevelUp() {
    if (_currentInstanceVisuals) ShowArt(*_currentInstanceVisuals);
    TriggerAnimation(NormalLevelUpAnimId());
}

void MovableMarkerModelBase::ShowArt(DynamicMonoManager& art) {
    art.object().setActive(true);
    _animator.Init(art.GetReference<Animator>());
    ShowMergeAble();
}

void MovableMarkerModelBase::SetMergeHovering(bool hovering) {
    if (mergingParticle) hovering ? mergingParticle->Play() : mergingParticle->Kill();
    if (_markerUI) _markerUI->ShowNextLevelUp(hovering);
}

void MovableMarkerModelBase::SetMergeAble(bool mergeable) {
    if (_isMergeAble == mergeable) return;
    _isMergeAble = mergeable;
    ShowMergeAble();
}

// Turns the highlight on or off. Also called when new art is loaded, because the marker may be highlighted at that
// time.
void MovableMarkerModelBase::ShowMergeAble() {
    if (highlightParticle) _isMergeAble ? highlightParticle->Play() : highlightParticle->Kill();
    for (const Outline& own : std::exchange(_outlines, {})) {
        if (own.model) own.model->setOutline(own.width, own.color);
    }
    if (!_isMergeAble || !_currentInstanceVisuals) return;
    for (ModelView* model : _currentInstanceVisuals->object().allBelow<ModelView>()) {
        _outlines.push_back({model, model->outline(), model->outlineColor()});
        model->setOutline(mergeableOutline, mergeableOutlineColor);
    }
}
