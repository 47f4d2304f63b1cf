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

// Moves the world camera's rig along the rows of a level: by scrolling, to a given row, or to the end of the level.
class CameraController : public Component {
public:
    Ref<WorldView> WorldCamera;
    // For both distances, long levels count as longer than they are; see `longLevel`.
    float CameraStartScrollDist = 11;  // levels whose furthest object is nearer than this do not scroll
    float CameraMaxScrollDist = 11;    // how far the camera can scroll past the furthest object; may be negative

    // Screens that cover the world disable its camera. The camera is enabled again once every DeactivateCamera call has
    // been matched by an ActivateCamera call, or immediately with `resetView`.
    void ActivateCamera(bool resetView = false);
    void DeactivateCamera();
    Event<bool> OnCameraUpdated;

    // Duration of a move to a row, in seconds. The level ignores touches during the move.
    static constexpr double MoveSeconds = 1;
    float GetCameraPos() const;  // returns the camera's z position
    // Returns whether an automatic move is in progress, as opposed to scrolling.
    bool IsMoving() const { return _move.running(); }

protected:
    void Awake() override;

private:
    void SetMaxScrollDist(const SetCameraMaxScrollDistEvent& message);
    void MoveToPos(const MoveCameraToPosEvent& message);
    Task<> PanBack(PanCameraBackEvent message);
    void MoveToMaxScroll(const MoveCameraToMaxScrollEvent& message);
    float RowOfBase(int z) const;
    void Scroll(float delta);
    void SetRow(float z);  // also moves the audio listener
    void StopMoving();
    void MoveToRow(float row);
    Task<> MoveOnceFingerIsUp();
    Task<> Glide(double seconds, Ease way);  // moves to _goal

    Vec3 _initialCameraPos;
    float _maxScrollDistZ = 0;  // maximum scroll distance from _initialCameraPos
    int _inactiveCameraCalls = 0;
    Task<> _move;     // the current or most recent move
    float _goal = 0;  // the z position that _move is heading for
};
