#pragma once
#include "engine/canvas/label.h"

// The text of a title. Its wrapper widens for a long one; what still has no room shrinks, and then takes two lines.
class TitleLabel : public Label {
protected:
    void Awake() override;
    void textChanged() override;

    Ref<Rectangle> _wrapper;
    float _widest = 0;  // that the wrapper becomes
    float _smallest = 0;
    // Of two lines: the size of their letters, how far they are apart, and how small a long word may become.
    float _lineSize = 0, _lineDistance = 0, _smallestWord = 0;

private:
    TextStyle _usual;
    float _usualWidth = 0;
};
