#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/color8.h"

class Fonts;

// A character of a text, with the formatting from its tags.
struct MarkedCharacter {
    char32_t code = 0;
    int source = 0;           // the character's byte offset in the text
    std::string_view sprite;  // the name of the sprite shown instead, if any; points into the text that was read
    bool isBold = false, isItalic = false, isStruck = false, isColored = false;
    Color8 color;
};

// Parses <b>, <i>, <s>, <color=#rrggbb>, <color=#rrggbbaa>, <color=green> and <sprite name=x>. Invalid tags stay in the
// text. If `hasTags` is false, all tags do.
std::vector<MarkedCharacter> readMarkup(std::string_view text, const Fonts& fonts, bool hasTags = true);
