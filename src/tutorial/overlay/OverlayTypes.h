#pragma once
#include "ui/pointers/FTUEPlace.h"

// All types but None keep touches from the interface. Invisible, Closed and None cannot be seen. A touch on an
// Invisible overlay reaches the game once the overlay has gone. FullCover has no holes. With Retain, the overlay stays
// as the step before had it.
ENUM(DarkenatorType, Normal, Invisible, FullCover, Retain, Closed, None = -1)
ENUM(ArrowPosition, None, AboveDarkenatorTarget, BelowDarkenatorTarget)
ENUM(TooltipPosition, None, Above, Below, Left, Right)

Rect Around(const Rect& one, const Rect& other);
