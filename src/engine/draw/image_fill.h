#pragma once
#include "engine/data/fields.h"

// How much of an image is shown: all, or a share of it from the left, from the bottom, or clockwise from the top.
ENUM(ImageFill, Whole, Horizontal, Vertical, Radial)
