#pragma once
#include "engine/world/models/model.h"

// Returns a simplified model for drawing the flat shadow, with far fewer triangles. It has no inner parts or small
// details.
Model makeShadow(const Model& model);
