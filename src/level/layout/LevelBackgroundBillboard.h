#pragma once
#include "engine/scene/scene.h"

// Stands on the picture behind a level. It lies flat while the end of the level is celebrated and the camera looks
// down.
class LevelBackgroundBillboard : public Component {
protected:
    void Awake() override;

private:
    void LieDown();
    void StandUp();
    Vec3 _startingPosition, _startingEuler;
};
