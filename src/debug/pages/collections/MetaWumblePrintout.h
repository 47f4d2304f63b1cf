#pragma once
#include "debug/console/Printout.h"

struct MetaWumbleData;

// All that designers have written about a Wumble and its abilities.
Printout DescribeMetaWumble(const MetaWumbleData& wumble);
