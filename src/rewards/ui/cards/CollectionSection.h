#pragma once
#include "engine/scene/prefab.h"

class UILocLabelTextMesh;

// One of the three parts of a collection's tab (widget rewards/CollectionScreen): a grid of tiles under its header.
struct CollectionSection {
    Ref<SceneObject> HeaderPlace, Grid;
    Ref<UILocLabelTextMesh> Count;
    FIELDS(HeaderPlace, Grid, Count)

    void Show(int tileCount);  // without tiles the section is hidden
    void Put(SceneObject& tile, const std::string& name, int place);
};
