#pragma once
#include "engine/canvas/label.h"

// Shows a title. A long title first widens the element `_wrapper`, then shrinks, and wraps only if that is not enough.
class TitleLabel : public Label {
protected:
    void Awake() override;
    void textChanged() override;

    Ref<Rectangle> _wrapper;
    float _widest = 0;  // the maximum width of the wrapper
    float _smallest = 0;
    // For a title that wraps: the font size, the distance between lines, and the minimum font size.
    float _lineSize = 0, _lineDistance = 0, _smallestWord = 0;

private:
    TextStyle _usual;
    float _usualWidth = 0;
};
