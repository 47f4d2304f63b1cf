#pragma once
#include <string>

// Keys, as messages.

// A key went down, or repeats while it is held. Its name is what is printed on it: "A", "7", "Return", "Backspace",
// "Left", "Escape".
struct KeyPressed {
    std::string name;
    bool control = false, shift = false;
};

// What the keyboard's layout made of the keys, to be put into a text.
struct TextTyped {
    std::string text;
};
