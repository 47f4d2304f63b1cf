#pragma once
#include "engine/data/content.h"

// Values for the variables of a model, such as its fur colour, hat and tool.
struct Material : AssetObject {
    Json Vars = Json::object();
};
using AssetReferenceMaterial = Asset<Material>;
