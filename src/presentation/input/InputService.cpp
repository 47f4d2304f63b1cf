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
static constexpr float longestTap = 0.5f;     // the most that the ground moves below a finger which taps
static constexpr float leastInertia = 0.01f;  // a world that rolls more slowly stands still
static constexpr float wheelInertia = 0.6f;   // what one notch of the wheel adds

static bool GroundUnder(const Ray& ray, Vec3& point) { return ray.meets({}, {0, 1, 0}, point); }

// Returns the button of the interface at a point, or null. Buttons that float over the level do not count: they move
// with it, and the level can be scrolled there.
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

// Tells whether a finger at this point meets something that it can drag or pick up.
bool InputService::IsOnSmallThing(Vec2 point) const {
    ITouchable* nearest = SearchAmong(AllowedTouchableTypes(), false, _cameraInputProvider->GetTouchRay(point));
    return dynamic_cast<IDraggable*>(nearest) || (nearest && Contains(PickupTypes, nearest->TouchableType()));
}

// Tells whether the pointer is over the level. Elements that float over the level do not count: they come below a
// resting pointer while the wheel turns, and must not stop the scroll.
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
    const bool isScrolling = *CameraScrolling && !Pointer::current().pressed();  // a new press has ended the scroll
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

// Tells whether the finger is on the visible pickup, and not only on its collider.
static bool IsOnMiddle(const Ray& ray, const ITouchable& pickup) {
    static constexpr float height = 0.35f, radius = 0.35f;
    const Vec3 middle = dynamic_cast<const Component&>(pickup).object().position() + Vec3{0, height, 0};
    Vec3 touched;
    return ray.meets(middle, {0, 0, 1}, touched) && length(touched - middle) < radius;
}

// The colliders of workers and Wumbles end below their caps and heads, so that they do not cover who stands behind. A
// finger on a cap or a head that touches nothing else means the worker or the Wumble below.
static constexpr auto WithCap =
    WorldSpaceTouchableTypes::Worker | WorldSpaceTouchableTypes::PetWumble | WorldSpaceTouchableTypes::PresenceWumble;
static Ray BelowCap(const Ray& ray) {
    static constexpr float height = 0.6f;
    return {ray.origin - Vec3{0, height, 0}, ray.direction};
}

// While only some things may be touched, as in the tutorial, the finger reaches them through all others. At other
// times, a pickup can be touched through a magic Wumble, and through an obstacle or a building if the finger is on the
// pickup's middle.
ITouchable* InputService::SearchForTargetTouchable(const Ray& searchRay, WorldSpaceTouchableTypes types) const {
    const WorldSpaceTouchableTypes allowed = AllowedTouchableTypes() & types;
    const bool isLesson = *PriorityTouchable || allowed != WorldSpaceTouchableTypes::All;
    ITouchable* found = SearchAmong(allowed, isLesson, searchRay);
    if (!found) return SearchAmong(allowed & WithCap, isLesson, BelowCap(searchRay));
    if (isLesson) return found;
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
        ray.origin = hit->point + normalized(ray.direction) * 0.01f;  // a ray misses the collider that it begins in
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
    // A scroll ends only in the frame after its release, so that a button under the finger does not act on the release.
    // In long frames, the next press may come before such a frame, and then ends the scroll.
    if (pointer.pressed() || (!pointer.held() && !pointer.released())) CameraScrolling = false;
    if (pointer.pressed() || !pointer.held()) _awaited = nullptr;
    if (*BlockTouchInputs > 0) return WaitForTheWorld(GetSearchRay());
    if (pointer.released() && pointer.held()) Release();  // The finger was pressed again in the same frame.
    // A press on a panel that is leaving is repeated once the panel has gone. If the finger already holds something of
    // the world by then, it keeps hold of that.
    if (pointer.pressed() && !*_currentlyInteractingTouchable) {
        Press();
    } else if (pointer.held()) {
        Hold();
    }
    if (pointer.released() && !pointer.held()) Release();
    if (pointer.wheel() != 0 && *BlockMapScroll == 0 && IsLevelBelowPointer())
        RollOn(*_inertia - pointer.wheel() * wheelInertia);
}

// Called while touches of the world are blocked. The finger begins nothing; what it holds already is let go when the
// finger is lifted. A draggable thing that is pressed meanwhile is dragged afterwards, if the finger is still down.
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

// Notes the place on the ground that the finger pulls at from now on.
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
    const Vec2 point = Pointer::current().pressedAt();  // in a long frame, the finger has moved on since
    const Ray ray = _cameraInputProvider->GetTouchRay(point);
    StartAt(ray);
    const WorldSpaceTouchableTypes left = LeftByInterface(point);
    SetTouched(SearchForTargetTouchable(ray, left), ray);
    if (left != WorldSpaceTouchableTypes::All) SetTouched(nullptr, ray);  // lets go, so that the button above can act
}

void InputService::Hold() {
    if (IDraggable* awaited = std::exchange(_awaited, {}).get()) {
        const bool isAllowed = Contains(AllowedTouchableTypes(), awaited->TouchableType());
        if (isAllowed && awaited->CanBeTouchedByPlayer()) SetTouched(awaited, _awaitedAt);
    }
    Follow(GetSearchRay());
    if (*_currentlyInteractingTouchable) return;
    if (*BlockMapScroll > 0) return StartAt(_lastRay);  // the camera may move, and that is no scroll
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
        _isTap = _isTap && !hasMovedOn;  // the wheel moves the level below a finger that holds still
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

// A fast finger covers some distance between two frames; what lies there is touched as well.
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
    // A fast finger may move and be lifted between two frames. If the pointer is held now, the finger has already come
    // down again elsewhere.
    if (*_currentlyInteractingTouchable && hasMoved && !Pointer::current().held()) Follow(ray);
    if (*_currentlyInteractingTouchable)
        LetGo(ray);
    else if (*BlockMapScroll == 0 && !_pressesButton && !_isTap)
        RollOn(_currentTouchPos.z - _startTouchPos.z);
}

// Lets go of what the finger holds. A tap on a draggable thing, such as a worker, also takes the pickup that it hides.
void InputService::LetGo(const Ray& ray) {
    const bool isTap = _isTap && dynamic_cast<IDraggable*>(_currentlyInteractingTouchable->get());
    SetTouched(nullptr, ray);
    if (!isTap) return;
    if (ITouchable* pickup = SearchAmong(AllowedTouchableTypes() & PickupTypes, true, ray)) {
        SetTouched(pickup, ray);
        SetTouched(nullptr, ray);
    }
}
