#pragma once
#include "core/types/GridVector.h"

struct LevelStateData {
    GridVector BaseGridPosition;
    FIELDS("A", BaseGridPosition)
};
