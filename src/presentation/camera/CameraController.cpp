#include "presentation/camera/CameraController.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/screen.h"
#include "engine/input/pointer.h"
#include "engine/math/ease.h"
#include "engine/scene/prefab.h"
#include "engine/sound/sound.h"
#include "engine/world/world_view.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/input/InputService.h"

CONTENT(CameraController, WorldCamera, CameraStartScrollDist, CameraMaxScrollDist)

static constexpr float halfHeight = 9.5f;
static constexpr float rowsBefore = 1.5f;  // by default, the camera rig stops this many rows past the target row
static constexpr float longLevel = 7;      // a level that reaches row 7 is treated as 7 rows longer
static constexpr float scrollSpeed = -10;  // units per second, for each unit that the world lags behind the finger
// The maximum frame time for scrolling, in seconds. Without it, a slow frame would make the world overshoot the finger.
static constexpr double longestFrame = 0.1;

void CameraController::Awake() {
    _initialCameraPos = object().position() - Vec3{0, 0, 1};
    on(&CameraController::SetMaxScrollDist);
    on(&CameraController::MoveToPos);
    on([this](const MoveCameraToBaseEvent& base) {
        const float row = RowOfBase(base.BasePositionZ);
        if (std::abs((IsMoving() ? _goal : object().position().z) - row) > 0.5f) MoveToRow(row);
    });
    on([this](const PanCameraBackEvent& message) {
        StopMoving();
        _move = PanBack(message);
    });
    on(&CameraController::MoveToMaxScroll);
    on(*InputService::OnVerticalScrollInput, &CameraController::Scroll);
}

float CameraController::GetCameraPos() const { return WorldCamera->object().position().z; }

void CameraController::SetRow(float z) {
    const Vec3 place = object().position();
    object().setPosition({place.x, place.y, z});
    if (auto* sound = object().scope().find<SoundSystem>()) sound->setListener(WorldCamera->seenInTheMiddle());
}

void CameraController::SetMaxScrollDist(const SetCameraMaxScrollDistEvent& message) {
    StopMoving();
    WorldCamera->object().setLocalPosition({});
    WorldCamera->object().setLocalRotation({});
    WorldCamera->halfHeight = halfHeight;
    float furthest = message.FurthestWorldObjectPosZ;
    if (furthest >= longLevel) furthest += longLevel;
    _maxScrollDistZ = furthest >= CameraStartScrollDist ? std::max(furthest + CameraMaxScrollDist, 2.f) : 0;
    object().setPosition(_initialCameraPos);
    SetRow(RowOfBase(message.BasePositionZ));
}

float CameraController::RowOfBase(int z) const { return z >= 1 ? float(z) + rowsBefore : _initialCameraPos.z; }

// Scrolls the level. If the camera was moved past a scroll limit, it can only be scrolled back.
void CameraController::Scroll(float delta) {
    const double seconds = std::min(Game::current().realFrameTime(), longestFrame);
    const float before = object().position().z - _initialCameraPos.z;
    const float scrolled = before + float(seconds) * delta * scrollSpeed;
    const float allowed = clamp(scrolled, std::min(before, 0.f), std::max(before, _maxScrollDistZ));
    SetRow(_initialCameraPos.z + allowed);
}

void CameraController::MoveToPos(const MoveCameraToPosEvent& message) {
    const float row = float(message.Pos.z);
    if (!message.Center) return MoveToRow(std::min(_maxScrollDistZ - 3, row) + rowsBefore);
    MoveToRow(object().position().z + row - WorldCamera->seenInTheMiddle().z);
}

// Jumps to a row, waits, then pans back to where the camera was. The wait restarts if another screen, such as the
// reward screen, hides the world, so that the player does not miss the pan.
Task<> CameraController::PanBack(PanCameraBackEvent message) {
    _goal = object().position().z;
    SetRow(_goal + message.FromRow - WorldCamera->seenInTheMiddle().z);
    const InputBlockerHolder block(*InputService::BlockMapScroll);
    for (double seen = 0; seen < message.Delay; seen += Game::current().frameTime()) {
        co_await nextFrame();
        if (!WorldCamera->enabled()) seen = 0;
    }
    co_await Glide(message.Seconds, Ease::InOutCubic);
}

void CameraController::MoveToMaxScroll(const MoveCameraToMaxScrollEvent& message) {
    const float end = _maxScrollDistZ - rowsBefore;
    if (message.Instant) {
        StopMoving();
        SetRow(end);
    } else {
        MoveToRow(end);
    }
}

// Cancels the current move and the scroll inertia, which would pull the camera away from its new target.
void CameraController::StopMoving() {
    _move = {};
    InputService::StopRolling();
}

void CameraController::MoveToRow(float row) {
    StopMoving();
    _goal = row;
    _move = MoveOnceFingerIsUp();
}

// Moves the camera to _goal once the finger is lifted. Otherwise the camera would drag along whatever the finger holds.
Task<> CameraController::MoveOnceFingerIsUp() {
    const auto isUp = [] { return !Pointer::current().held(); };
    if (!isUp()) co_await until(isUp);
    InputService::StopRolling();
    const InputBlockerHolder block = InputService::GetInputBlockerHolder();
    co_await Glide(MoveSeconds, Ease::OutCubic);
}

// Eases the camera to _goal. Pauses while the player holds an object in the level.
Task<> CameraController::Glide(double seconds, Ease way) {
    const float from = object().position().z;
    for (double passed = 0; passed < seconds; co_await nextFrame()) {
        if (InputService::HoldsTouchable()) continue;
        passed += Game::current().frameTime();
        SetRow(lerp(from, _goal, ease(way, float(std::min(passed / seconds, 1.0)))));
    }
}

void CameraController::DeactivateCamera() {
    if (_inactiveCameraCalls++ > 0) return;
    WorldCamera->setEnabled(false);
    OnCameraUpdated(false);
}

void CameraController::ActivateCamera(bool resetView) {
    _inactiveCameraCalls = resetView ? 0 : std::max(_inactiveCameraCalls - 1, 0);
    if (_inactiveCameraCalls > 0) return;
    WorldCamera->setEnabled(true);
    OnCameraUpdated(true);
}
