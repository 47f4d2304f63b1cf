#pragma once
#include "engine/base/task.h"
#include "engine/math/ease.h"
#include "engine/scene/scene.h"
#include "presentation/api/InputBlocks.h"

class WorldView;
struct DescendToBaseEvent;
struct MoveCameraToMaxScrollEvent;
struct MoveCameraToPosEvent;
struct SetCameraMaxScrollDistEvent;

// Stands on the rig that carries the world's camera along the rows of a level: under the finger, to a row, or to the
// level's end.
class CameraController : public Component {
public:
    Ref<WorldView> WorldCamera;
    float CameraStartScrollDist = 11;  // a level whose furthest thing is nearer than this cannot be scrolled
    float CameraMaxScrollDist = 11;    // how far the scroll goes beyond it

    // Screens that cover the world switch its camera off. It is on again when all have gone, or when one resets it.
    void ActivateCamera(bool resetView = false);
    void DeactivateCamera();
    Event<bool> OnCameraUpdated;

    static constexpr double MoveSeconds = 1;           // to a row; the level takes no touches meanwhile
    float GetCameraPos() const;                        // its place along the rows
    bool IsMoving() const { return _move.running(); }  // by itself

protected:
    void Awake() override;

private:
    void SetMaxScrollDist(const SetCameraMaxScrollDistEvent& message);
    void MoveToPos(const MoveCameraToPosEvent& message);
    Task<> Descend(DescendToBaseEvent message);
    void MoveToMaxScroll(const MoveCameraToMaxScrollEvent& message);
    float RowOfBase(int z) const;
    void Scroll(float delta);
    void SetRow(float z);  // sounds are then heard from there, too
    void StopMoving();
    void MoveToRow(float row);
    Task<> MoveOnceFingerIsUp();
    Task<> Glide(double seconds, Ease way);  // to the goal

    Vec3 _initialCameraPos;
    float _maxScrollDistZ = 0;  // how far one can scroll from there
    int _inactiveCameraCalls = 0;
    Task<> _move;     // the move that is under way, or the last one
    float _goal = 0;  // the row that it leads to
};
