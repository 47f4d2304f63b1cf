#pragma once
#include <string>

struct Color;

// Returns the text in a colour, as labels read it: <color=#RRGGBBAA>text</color>
std::string ColorString(std::string_view text, const Color& color);
