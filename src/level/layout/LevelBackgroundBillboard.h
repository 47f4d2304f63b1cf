#pragma once
#include "engine/scene/scene.h"

// A component of the picture behind a level. It lays the picture flat while the end of the level is celebrated, as the
// camera then looks down.
class LevelBackgroundBillboard : public Component {
protected:
    void Awake() override;

private:
    void LieDown();
    void StandUp();
    Vec3 _startingPosition, _startingEuler;
};
