#pragma once
#include "engine/base/living.h"

struct SpawnBoxEvent;

// Boxes that fall into the level with something in them. As there are none to see yet, they open at once.
class BoxFactory : public Living {
public:
    BoxFactory();
    void TryReleaseAllBoxes() {}

private:
    void OpenAtOnce(const SpawnBoxEvent& box);
};
