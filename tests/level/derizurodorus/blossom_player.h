#pragma once
#include "core/types/GridVector.h"

class Driver;

void tapBlossom(Driver& game, GridVector cell);

// What a thrifty player does about blossoms: watches one come, claims it when it can be reached, and gives up one that
// wilts. False when there is nothing to do.
bool tendBlossom(Driver& game);
