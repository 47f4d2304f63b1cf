#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/text/layout.h"
#include "localisation/labels/AutoScrollSettings.h"

class Label;

// The window in which a label scrolls, in one line of any length. It stands in the label's place and holds the label.
class TextScroller : public Component {
public:
    static TextScroller& StartScrolling(Label& label);
    void StopScrolling();  // puts the label back and destroys the window
    const TextStyle& StyleAtRest() const { return _style; }
    AutoScrollSettings settings;

protected:
    void LateUpdate() override;

private:
    Ref<Label> _label;
    TextStyle _style;  // the label's style before it began to scroll
};
