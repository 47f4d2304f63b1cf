#pragma once
#include "engine/canvas/label.h"

// Shows the text of a title. The element `_wrapper` widens for a long title. A title that still has no room shrinks or,
// if that is not enough, takes two lines.
class TitleLabel : public Label {
protected:
    void Awake() override;
    void textChanged() override;

    Ref<Rectangle> _wrapper;
    float _widest = 0;  // the largest width of the wrapper
    float _smallest = 0;
    // For a title in two lines: the size of its letters, how far the lines are apart, and how small a long word may
    // become.
    float _lineSize = 0, _lineDistance = 0, _smallestWord = 0;

private:
    TextStyle _usual;
    float _usualWidth = 0;
};
