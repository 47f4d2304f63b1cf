#pragma once
#include "engine/world/models/model.h"

// A model of far fewer triangles whose flat shadow looks the same: the outer parts without their small forms, which
// nobody misses in what lies pressed on the ground.
Model makeShadow(const Model& model);
