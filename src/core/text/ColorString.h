#pragma once
#include <string>

struct Color;

// Wraps the text in a colour tag for labels: <color=#RRGGBBAA>text</color>
std::string ColorString(std::string_view text, const Color& color);
