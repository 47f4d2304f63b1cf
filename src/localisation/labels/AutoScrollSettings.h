#pragma once
#include "localisation/LocLanguages.h"

// How a label scrolls to the left in a language in which its text is too long.
struct AutoScrollSettings {
    LocLanguages Language = LocLanguages::English;
    float ScrollSpeed = 20;                   // units per second
    float ScrollBoundsSizeMultiplier = 1.3f;  // how far it goes, in widths of the text
    FIELDS(Language, ScrollSpeed, ScrollBoundsSizeMultiplier)
};
