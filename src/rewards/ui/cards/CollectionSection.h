#pragma once
#include "engine/scene/prefab.h"

class UILocLabelTextMesh;

// One of the three sections of a collection tab (widget rewards/CollectionScreen): a grid of tiles with a header.
struct CollectionSection {
    Ref<SceneObject> HeaderPlace, Grid;
    Ref<UILocLabelTextMesh> Count;
    FIELDS(HeaderPlace, Grid, Count)

    void Show(int tileCount);  // hides the section if there are no tiles
    void Put(SceneObject& tile, const std::string& name, int place);
};
