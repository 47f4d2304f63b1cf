#pragma once
#include "engine/scene/scene.h"

// Lays a level's background billboard flat during the end-of-level celebration.
class LevelBackgroundBillboard : public Component {
protected:
    void Awake() override;

private:
    void LieDown();
    void StandUp();
    Vec3 _startingPosition, _startingEuler;
};
