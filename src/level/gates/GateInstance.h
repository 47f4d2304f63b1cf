#pragma once
#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "level/api/ObstacleGridObject.h"

class GateModel;

// A gate of the level. It stands under an obstacle. When the obstacle has broken, the player can open the gate.
class GateInstance {
public:
    GateInstance(const GateGridObject& levelData, GateModel* model);  // `model` is null if the gate is not shown.

    const GateGridObject& LevelData() const { return _levelData; }
    GridVector IdPos() const { return _levelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const { return _levelData.GetOccupyingGridPositions(); }
    bool IsFinalGate() const { return _levelData.IsFinalGate; }
    bool ReadyToOpen() const { return _readyToOpen; }
    bool Opened() const { return _opened; }

    // Call this when the gate's obstacle has broken. `onActivated` frees the obstacle's cells when the gate opens.
    void SetAvailableForOpeningAttempt(const Callback<>& onActivated, bool playTransition);
    void OpenGate(bool playTransition);  // GateController decides when this is called.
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
