#pragma once
#include "debug/console/PrintoutBuilder.h"

struct MetaWumbleData;

// Returns a printout of the settings of a Wumble and its abilities.
PrintoutBuilder DescribeMetaWumble(const MetaWumbleData& wumble);
