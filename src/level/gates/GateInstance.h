#pragma once
#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "level/api/ObstacleGridObject.h"

class GateModel;

// A gate. It is covered by an obstacle at first, and can only be opened once that obstacle is destroyed.
class GateInstance {
public:
    GateInstance(const GateGridObject& levelData, GateModel* model);  // `model` is null if the gate is not shown.

    const GateGridObject& LevelData() const { return _levelData; }
    GridVector IdPos() const { return _levelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const { return _levelData.GetOccupyingGridPositions(); }
    bool IsFinalGate() const { return _levelData.IsFinalGate; }
    bool ReadyToOpen() const { return _readyToOpen; }
    bool Opened() const { return _opened; }

    // Call this when the gate's obstacle has been destroyed. `onActivated` is called when the gate opens, and frees the
    // obstacle's cells.
    void SetAvailableForOpeningAttempt(const Callback<>& onActivated, bool playTransition);
    void OpenGate(bool playTransition);  // Called by GateController::TryOpenGate.
    void TriggerCelebrationParticle();

    GateModel* Model() const;
    Vec3 ModelWorldPosition() const;

private:
    void ActivateGate(bool playTransition);

    const GateGridObject& _levelData;
    Ref<GateModel> _model;
    Callback<> _onActivated;
    bool _readyToOpen = false, _opened = false;
};
