#pragma once
#include "ui/pointers/FTUEPlace.h"

// Says what the tutorial's overlay does:
//     Normal      dims the screen, except for holes around the targets;
//     FullCover   dims the whole screen;
//     Retain      leaves the overlay as the step before had it;
//     Invisible   takes touches unseen, and passes them to the game once the overlay has gone;
//     Closed      takes touches unseen;
//     None        lets touches pass.
ENUM(DarkenatorType, Normal, Invisible, FullCover, Retain, Closed, None = -1)
ENUM(ArrowPosition, None, AboveDarkenatorTarget, BelowDarkenatorTarget)
ENUM(TooltipPosition, None, Above, Below, Left, Right)

Rect Around(const Rect& one, const Rect& other);
