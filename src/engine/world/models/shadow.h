#pragma once
#include "engine/world/models/model.h"

// Makes a model of far fewer triangles whose flat shadow looks nearly the same. It has only the outer parts, without
// small forms that hardly show in a flat shadow.
Model makeShadow(const Model& model);
