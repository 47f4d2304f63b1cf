#pragma once
#include "engine/data/fields.h"

// Limited-time events (LTE) and their leaderboards.

ENUM(LTEStates, Claim, Active, CanStart, Preview, RollingStart, NoMoreEvents)

ENUM(LTEPreviewScreenType, LtePreview, OutFitLTEPreview, SpecialLTEPreview)

ENUM(LeaderboardBracketTypes, CantClassify, First, Second, Third, Place4To10, Place11To25, Place26To50, Place51To100,
     Place101To250, Place251To500, Last)
