#pragma once
#include "localisation/LocLanguages.h"

// Scroll settings for one language. A label whose text is too long scrolls to the left.
struct AutoScrollSettings {
    LocLanguages Language = LocLanguages::English;
    float ScrollSpeed = 20;                   // units per second
    float ScrollBoundsSizeMultiplier = 1.3f;  // how far the text scrolls to each side, relative to its width
    FIELDS(Language, ScrollSpeed, ScrollBoundsSizeMultiplier)
};
