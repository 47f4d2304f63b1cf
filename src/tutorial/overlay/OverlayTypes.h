#pragma once
#include "ui/pointers/FTUEPlace.h"

// All but None keep the finger from the interface. Invisible, Closed and None are not seen; a touch of Invisible is
// kept for what comes next. FullCover has no holes, and with Retain a step leaves the overlay as the one before had it.
ENUM(DarkenatorType, Normal, Invisible, FullCover, Retain, Closed, None = -1)
ENUM(ArrowPosition, None, AboveDarkenatorTarget, BelowDarkenatorTarget)
ENUM(TooltipPosition, None, Above, Below, Left, Right)

Rect Around(const Rect& one, const Rect& other);
