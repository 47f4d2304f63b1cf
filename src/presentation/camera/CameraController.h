#pragma once
#include "engine/base/task.h"
#include "engine/math/ease.h"
#include "engine/scene/scene.h"
#include "presentation/api/InputBlocks.h"

class WorldView;
struct MoveCameraToMaxScrollEvent;
struct MoveCameraToPosEvent;
struct PanCameraBackEvent;
struct SetCameraMaxScrollDistEvent;

// Moves the rig that carries the world's camera along the rows of a level: with the finger, to a row, or to the level's
// end.
class CameraController : public Component {
public:
    Ref<WorldView> WorldCamera;
    // For both distances, a long level counts as longer than it is: see `longLevel`.
    float CameraStartScrollDist = 11;  // a level whose furthest thing is nearer than this cannot be scrolled
    float CameraMaxScrollDist = 11;    // how far one can scroll beyond the furthest thing; may be below 0

    // Screens that cover the world switch its camera off. The camera is on again when all of them have gone, or at once
    // with `resetView`.
    void ActivateCamera(bool resetView = false);
    void DeactivateCamera();
    Event<bool> OnCameraUpdated;

    static constexpr double MoveSeconds = 1;  // the time of a move to a row, in which the level takes no touches
    float GetCameraPos() const;               // returns the camera's place along the rows
    bool IsMoving() const { return _move.running(); }  // whether the camera moves by itself, not under the finger

protected:
    void Awake() override;

private:
    void SetMaxScrollDist(const SetCameraMaxScrollDistEvent& message);
    void MoveToPos(const MoveCameraToPosEvent& message);
    Task<> PanBack(PanCameraBackEvent message);
    void MoveToMaxScroll(const MoveCameraToMaxScrollEvent& message);
    float RowOfBase(int z) const;
    void Scroll(float delta);
    void SetRow(float z);  // also moves the place from which sounds are heard
    void StopMoving();
    void MoveToRow(float row);
    Task<> MoveOnceFingerIsUp();
    Task<> Glide(double seconds, Ease way);  // moves to _goal

    Vec3 _initialCameraPos;
    float _maxScrollDistZ = 0;  // how far one can scroll from _initialCameraPos
    int _inactiveCameraCalls = 0;
    Task<> _move;     // the move that is under way, or the last one
    float _goal = 0;  // the row to which _move leads
};
