#pragma once
#include "engine/data/content.h"

// Dresses a model: gives values to its variables, such as the colour of the fur, the hat and the tool.
struct Material : AssetObject {
    Json Vars = Json::object();
};
using AssetReferenceMaterial = Asset<Material>;
