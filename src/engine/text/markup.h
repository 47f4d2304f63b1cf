#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/color8.h"

class Fonts;

// A character of a text whose tags have been taken out.
struct MarkedCharacter {
    char32_t code = 0;
    int source = 0;           // the character's place in the text, in bytes
    std::string_view sprite;  // the picture shown instead; refers to the text that was read
    bool isBold = false, isItalic = false, isStruck = false, isColored = false;
    Color8 color;
};

// Reads <b>, <i>, <s>, <color=#rrggbb>, <color=#rrggbbaa>, <color=green> and <sprite name=x>. Wrong tags stay in the
// text, and without `hasTags` all tags do.
std::vector<MarkedCharacter> readMarkup(std::string_view text, const Fonts& fonts, bool hasTags = true);
