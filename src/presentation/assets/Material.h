#pragma once
#include "engine/data/content.h"

// How a model is dressed: values for its variables, such as the colour of the fur, the hat and the tool.
struct Material : AssetObject {
    Json Vars = Json::object();
};
using AssetReferenceMaterial = Asset<Material>;
