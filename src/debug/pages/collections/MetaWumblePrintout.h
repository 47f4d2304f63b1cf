#pragma once
#include "debug/console/Printout.h"

struct MetaWumbleData;

// Returns all that designers have written about a Wumble and its abilities.
Printout DescribeMetaWumble(const MetaWumbleData& wumble);
