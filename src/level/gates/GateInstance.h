#pragma once
#include "engine/base/callback.h"
#include "engine/base/ref.h"
#include "level/api/ObstacleGridObject.h"

class GateModel;

// A gate of the level. It stands under an obstacle; when that breaks it is ready, and the player opens it.
class GateInstance {
public:
    GateInstance(const GateGridObject& levelData, GateModel* model);  // null when nobody sees it

    const GateGridObject& LevelData() const { return _levelData; }
    GridVector IdPos() const { return _levelData.IdPos; }
    const std::vector<GridVector>& OccupyingGridPositions() const { return _levelData.GetOccupyingGridPositions(); }
    bool IsFinalGate() const { return _levelData.IsFinalGate; }
    bool ReadyToOpen() const { return _readyToOpen; }
    bool Opened() const { return _opened; }

    // Its obstacle has broken; `onActivated` frees that obstacle's cells.
    void SetAvailableForOpeningAttempt(const Callback<>& onActivated, bool playTransition);
    void OpenGate(bool playTransition);  // GateController says when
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
