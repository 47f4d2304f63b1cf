#pragma once
#include "ui/pointers/FTUEPlace.h"

// The modes of the tutorial's overlay. In every mode except None, it blocks touches on the UI.
//     Normal      dims the screen, except for holes around targets in the level;
//     FullCover   dims the whole screen;
//     Retain      keeps the previous mode;
//     Invisible   does not dim, and a blocked touch can still take effect once the overlay is gone;
//     Closed      does not dim;
//     None        lets touches through.
ENUM(DarkenatorType, Normal, Invisible, FullCover, Retain, Closed, None = -1)
ENUM(ArrowPosition, None, AboveDarkenatorTarget, BelowDarkenatorTarget)
ENUM(TooltipPosition, None, Above, Below, Left, Right)

Rect Around(const Rect& one, const Rect& other);
