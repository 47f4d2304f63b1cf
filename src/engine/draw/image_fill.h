#pragma once
#include "engine/data/fields.h"

// The direction in which an image fills up, for example in a progress bar: from the left, from the bottom, or clockwise
// from the top. `Whole` always shows the full image.
ENUM(ImageFill, Whole, Horizontal, Vertical, Radial)
