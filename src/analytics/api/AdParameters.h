#pragma once
#include "engine/data/json.h"

struct AdResult;

// The parameters of a claim that a video has paid for.
Json AdParameters(const AdResult& ad);
