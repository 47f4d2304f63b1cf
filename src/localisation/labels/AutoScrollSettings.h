#pragma once
#include "localisation/LocLanguages.h"

// Says how a label scrolls to the left in a language in which its text is too long.
struct AutoScrollSettings {
    LocLanguages Language = LocLanguages::English;
    float ScrollSpeed = 20;                   // units per second
    float ScrollBoundsSizeMultiplier = 1.3f;  // how far the text goes to each side, in widths of the text
    FIELDS(Language, ScrollSpeed, ScrollBoundsSizeMultiplier)
};
