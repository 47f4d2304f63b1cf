#include "presentation/input/InputService.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/config/ConfigService.h"
#include "engine/base/error.h"
#include "engine/canvas/control.h"
#include "engine/canvas/group.h"
#include "engine/canvas/touch.h"
#include "engine/input/pointer.h"
#include "engine/physics/collider.h"
#include "presentation/input/ICameraInputProvider.h"
#include "presentation/input/ITouchable.h"
#include "presentation/input/InputSettings.h"
#include "presentation/input/UIInputBlocker.h"
#include "presentation/worldui/FloatingLayer.h"

static constexpr float longestRay = 100;
static constexpr float longestTap = 0.5f;     // how far a tap may move over the ground, in world units
static constexpr float leastInertia = 0.01f;  // at or below this speed, the scroll stops
static constexpr float wheelInertia = 0.6f;   // speed added by one notch of the mouse wheel

static bool GroundUnder(const Ray& ray, Vec3& point) { return ray.meets({}, {0, 1, 0}, point); }

// Returns the UI button at a point, or null. Ignores buttons that float above the level, because the player can also
// scroll the level there.
static const Control* ButtonAt(Vec2 point) {
    const SceneObject* touched = touchedAt(point);
    const Control* control = touched ? touched->getAbove<Control>() : nullptr;
    return control && !control->object().getAbove<FloatingLayer>() ? control : nullptr;
}

WorldSpaceTouchableTypes InputService::LeftByInterface(Vec2 point, bool isSeenThrough) const {
    const auto counts = [&](const SceneObject& element) {
        return !isSeenThrough || CanvasGroup::useOf(element) != CanvasGroup::Use::NoLonger;
    };
    const Control* button = ButtonAt(point);
    if (button && counts(button->object())) return WorldSpaceTouchableTypes::None;
    auto left = WorldSpaceTouchableTypes::All;
    for (const SceneObject* element : elementsAt(point)) {
        const auto* blocker = element->get<UIInputBlocker>();
        if (!blocker || !counts(*element) || (blocker->LeavesWhatIsNearer() && IsOnSmallThing(point))) continue;
        left &= blocker->Leaves();
    }
    return left;
}

// Returns whether a touch at this point hits an object that can be dragged or picked up.
bool InputService::IsOnSmallThing(Vec2 point) const {
    ITouchable* nearest = SearchAmong(AllowedTouchableTypes(), false, _cameraInputProvider->GetTouchRay(point));
    return dynamic_cast<IDraggable*>(nearest) || (nearest && Contains(PickupTypes, nearest->TouchableType()));
}

// Returns whether the pointer is over the level and not over the UI. Ignores elements that float above the level: they
// pass under the pointer while the mouse wheel scrolls, and must not stop the scroll.
static bool IsLevelBelowPointer() {
    return std::ranges::none_of(elementsAt(Pointer::current().position()), [](const SceneObject* element) {
        return element->get<UIInputBlocker>() && !element->getAbove<FloatingLayer>();
    });
}

InputService::InputService() : _settings(_configService->GetGlobalConfig<InputSettings>()) {}

void InputService::EndAllBlocks() {
    BlockTouchInputs->BeginAnew();
    BlockButtonInputs->BeginAnew();
    TempBlockInput::Count->BeginAnew();
}

bool InputService::CanTap(bool ignoreTouch, bool ignoreButtons, WorldSpaceTouchableTypes touchInput) {
    if (!ignoreTouch && *BlockTouchInputs > 0) return false;
    if (!Contains(AllowedTouchableTypes(), touchInput)) return false;
    if (!ignoreButtons && *BlockButtonInputs > 0) return false;
    const bool isScrolling = *CameraScrolling && !Pointer::current().pressed();  // a new press ends the scroll
    return !isScrolling && !*_currentlyInteractingTouchable;
}

WorldSpaceTouchableTypes InputService::AllowedTouchableTypes() {
    auto allowed = WorldSpaceTouchableTypes::All;
    for (const WorldSpaceTouchableTypes type : *_touchableTypesStack) allowed &= type;
    return allowed;
}

void InputService::PushTouchableType(WorldSpaceTouchableTypes type) { _touchableTypesStack->push_back(type); }

void InputService::PopTouchableStack() {
    if (_touchableTypesStack->empty()) throw Error("[InputService] Unable to pop touchable stack, stack is empty!");
    _touchableTypesStack->pop_back();
}

void InputService::ClearCurrentInteractingTouchable() { *_currentlyInteractingTouchable = nullptr; }

Ray InputService::GetSearchRay() const { return _cameraInputProvider->GetTouchRay(); }

// Returns whether the ray hits the pickup itself, and not only its larger collider.
static bool IsOnMiddle(const Ray& ray, const ITouchable& pickup) {
    static constexpr float height = 0.35f, radius = 0.35f;
    const Vec3 middle = dynamic_cast<const Component&>(pickup).object().position() + Vec3{0, height, 0};
    Vec3 touched;
    return ray.meets(middle, {0, 0, 1}, touched) && length(touched - middle) < radius;
}

// The colliders of workers and Wumbles do not reach the top of the model, so that a tall hat does not cover whoever is
// behind it. If a touch hits nothing touchable, BelowCap lowers the ray, so that a touch on the hat still hits the
// character.
static constexpr auto WithCap =
    WorldSpaceTouchableTypes::Worker | WorldSpaceTouchableTypes::PetWumble | WorldSpaceTouchableTypes::PresenceWumble;
static Ray BelowCap(const Ray& ray) {
    static constexpr float height = 0.6f;
    return {ray.origin - Vec3{0, height, 0}, ray.direction};
}

// While only some objects may be touched, as in the tutorial, they can be touched through all others. At other times, a
// pickup can be touched through a magic Wumble. It can also be touched through an obstacle, but only near the pickup's
// centre.
ITouchable* InputService::SearchForTargetTouchable(const Ray& searchRay, WorldSpaceTouchableTypes types) const {
    const WorldSpaceTouchableTypes allowed = AllowedTouchableTypes() & types;
    const bool isRestricted = *PriorityTouchable || allowed != WorldSpaceTouchableTypes::All;
    ITouchable* found = SearchAmong(allowed, isRestricted, searchRay);
    if (!found) return SearchAmong(allowed & WithCap, isRestricted, BelowCap(searchRay));
    if (isRestricted) return found;
    const bool isBuilding = found->TouchableType() == WorldSpaceTouchableTypes::Obstacles;
    if (!isBuilding && found->TouchableType() != WorldSpaceTouchableTypes::PresenceWumble) return found;
    ITouchable* pickup = SearchAmong(PickupTypes, true, searchRay);
    return pickup && (!isBuilding || IsOnMiddle(searchRay, *pickup)) ? pickup : found;
}

ITouchable* InputService::SearchAmong(WorldSpaceTouchableTypes types, bool isThroughOthers, Ray ray) const {
    const ITouchable* only = PriorityTouchable->get();
    for (;;) {
        const auto hit = castRay(ray, longestRay, _settings.InputTouchableLayers);
        if (!hit) return nullptr;
        auto* touchable = hit->collider->object().getAbove<ITouchable>();
        const bool isMeant = touchable && (!only || only == touchable) &&
                             (touchable->TouchableType() & types) != WorldSpaceTouchableTypes::None;
        if (isMeant || !isThroughOthers) return isMeant && touchable->CanBeTouchedByPlayer() ? touchable : nullptr;
        // Continue inside the collider that was hit: a ray ignores the collider that it starts in.
        ray.origin = hit->point + normalized(ray.direction) * 0.01f;
    }
}

void InputService::Tick() {
    *_inertia *= std::max(0.f, 1 - _settings.InertiaDampening * float(Game::current().frameTime()));
    FollowFinger();
    if (std::abs(*_inertia) <= leastInertia) *_inertia = 0;
    if (*_inertia != 0) (*OnVerticalScrollInput)(*_inertia);
}

void InputService::FollowFinger() {
    Pointer& pointer = Pointer::current();
    const auto acting = pointer.act();
    // A scroll ends one frame after the finger is lifted, so that a button under the finger does not react to the
    // release. If the next press comes before that frame, the press ends the scroll.
    if (pointer.pressed() || (!pointer.held() && !pointer.released())) CameraScrolling = false;
    if (pointer.pressed() || !pointer.held()) _awaited = nullptr;
    if (*BlockTouchInputs > 0) return WaitForTheWorld(GetSearchRay());
    if (pointer.released() && pointer.held()) Release();  // The finger was lifted and pressed again within one frame.
    // A press on a closing panel is repeated once the panel has gone. If the finger already holds an object in the
    // world by then, it keeps holding that object.
    if (pointer.pressed() && !*_currentlyInteractingTouchable) {
        Press();
    } else if (pointer.held()) {
        Hold();
    }
    if (pointer.released() && !pointer.held()) Release();
    if (pointer.wheel() != 0 && *BlockMapScroll == 0 && IsLevelBelowPointer())
        RollOn(*_inertia - pointer.wheel() * wheelInertia);
}

// Called while touches in the world are blocked. No new touch begins, and a held object is released when the finger is
// lifted. A draggable object that is pressed during the block is picked up afterwards, if the finger is still down.
void InputService::WaitForTheWorld(const Ray& ray) {
    const Pointer& pointer = Pointer::current();
    if (pointer.pressed()) {
        _awaitedAt = _cameraInputProvider->GetTouchRay(pointer.pressedAt());
        const WorldSpaceTouchableTypes left = LeftByInterface(pointer.pressedAt(), true);
        _awaited = dynamic_cast<IDraggable*>(SearchForTargetTouchable(_awaitedAt, left));
    }
    if (pointer.held())
        StartAt(ray);
    else if (*_currentlyInteractingTouchable)
        SetTouched(nullptr, ray);
}

void InputService::RollOn(float inertia) {
    *_inertia = clamp(inertia, -_settings.MaxScrollInertia, _settings.MaxScrollInertia);
}

// Records the ground position under the finger as the start of the touch.
void InputService::StartAt(const Ray& ray) {
    _lastRay = ray;
    if (!GroundUnder(ray, _startTouchPos)) _startTouchPos = {};
    _lastFrameTouchPos = _currentTouchPos = _startTouchPos;
    _isTap = true;
    _pressesButton = ButtonAt(Pointer::current().position());
}

void InputService::SetTouched(ITouchable* touchable, const Ray& ray) {
    Ref<ITouchable>& current = *_currentlyInteractingTouchable;
    if (current) current->OnTouchUp(ray);
    current = touchable;
    if (current) current->OnTouchDown(ray);
}

void InputService::Press() {
    *_inertia = 0;
    const Vec2 point = Pointer::current().pressedAt();  // in a long frame, the finger may have moved since the press
    const Ray ray = _cameraInputProvider->GetTouchRay(point);
    StartAt(ray);
    const WorldSpaceTouchableTypes left = LeftByInterface(point);
    SetTouched(SearchForTargetTouchable(ray, left), ray);
    // Release the object, so that the UI element in front of it can react.
    if (left != WorldSpaceTouchableTypes::All) SetTouched(nullptr, ray);
}

void InputService::Hold() {
    if (IDraggable* awaited = std::exchange(_awaited, {}).get()) {
        const bool isAllowed = Contains(AllowedTouchableTypes(), awaited->TouchableType());
        if (isAllowed && awaited->CanBeTouchedByPlayer()) SetTouched(awaited, _awaitedAt);
    }
    Follow(GetSearchRay());
    if (*_currentlyInteractingTouchable) return;
    if (*BlockMapScroll > 0) return StartAt(_lastRay);  // do not count automatic camera moves as scrolling
    _pressesButton = _pressesButton && (_isTap || ButtonAt(Pointer::current().position()));
    if (_isTap || _pressesButton) return;
    CameraScrolling = true;
    (*OnVerticalScrollInput)(_currentTouchPos.z - _startTouchPos.z);
}

void InputService::Follow(const Ray& ray) {
    _isTap = _isTap && !isPastDragThreshold();
    _lastFrameTouchPos = _currentTouchPos;
    const bool isOverGround = GroundUnder(ray, _currentTouchPos);
    const bool hasMovedOn = length(_currentTouchPos - _startTouchPos) > longestTap;
    Ref<ITouchable>& current = *_currentlyInteractingTouchable;
    if (auto* draggable = dynamic_cast<IDraggable*>(current.get())) {
        _isTap = _isTap && !hasMovedOn;  // the mouse wheel can move the level under a still finger
        if (!_isTap) draggable->OnDragUpdate(ray);
    } else {
        const bool isSwipeable = dynamic_cast<ISwipeable*>(current.get());
        if (!isSwipeable && !_isTap && hasMovedOn) current = nullptr;
        const bool mayEnter = isOverGround && (!current || isSwipeable);
        // A tap that slips off a button's edge still belongs to the button.
        const Vec2 meant = _isTap ? Pointer::current().pressedAt() : Pointer::current().position();
        if (mayEnter && LeftByInterface(meant) == WorldSpaceTouchableTypes::All) Swipe(ray);
    }
    _lastRay = ray;
}

// Samples the finger's path since the previous frame, so that a fast swipe does not skip objects.
void InputService::Swipe(const Ray& ray) {
    const float samples = length(_currentTouchPos - _lastFrameTouchPos) / _settings.SwipeSampleDistance;
    if (!std::isfinite(samples)) return;
    const int count = int(std::ceil(clamp(samples, 1.f, 1000.f)));
    for (int i = 1; i <= count; ++i) {
        const Ray sample{lerp(_lastRay.origin, ray.origin, float(i) / float(count)), ray.direction};
        ITouchable* found = SearchForTargetTouchable(sample);
        const bool isSwipeable = !found || dynamic_cast<ISwipeable*>(found);
        if (isSwipeable && *_currentlyInteractingTouchable != found) SetTouched(found, sample);
    }
}

void InputService::Release() {
    const Ray ray = GetSearchRay();
    const bool hasMoved = ray.origin != _lastRay.origin || ray.direction != _lastRay.direction;
    // Apply a movement made just before the release, within the same frame. If the pointer is held again, its position
    // belongs to the next touch.
    if (*_currentlyInteractingTouchable && hasMoved && !Pointer::current().held()) Follow(ray);
    if (*_currentlyInteractingTouchable)
        LetGo(ray);
    else if (*BlockMapScroll == 0 && !_pressesButton && !_isTap)
        RollOn(_currentTouchPos.z - _startTouchPos.z);
}

// Releases the held object. A tap on a draggable object, such as a worker, also collects the pickup behind it.
void InputService::LetGo(const Ray& ray) {
    const bool isTap = _isTap && dynamic_cast<IDraggable*>(_currentlyInteractingTouchable->get());
    SetTouched(nullptr, ray);
    if (!isTap) return;
    if (ITouchable* pickup = SearchAmong(AllowedTouchableTypes() & PickupTypes, true, ray)) {
        SetTouched(pickup, ray);
        SetTouched(nullptr, ray);
    }
}
