#pragma once
#include "debug/console/PrintoutBuilder.h"

struct MetaWumbleData;

// Returns all that designers have written about a Wumble and its abilities.
PrintoutBuilder DescribeMetaWumble(const MetaWumbleData& wumble);
