#pragma once
#include "core/types/GridVector.h"

class Driver;

void tapBlossom(Driver& game, GridVector cell);
