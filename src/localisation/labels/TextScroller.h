#pragma once
#include "engine/canvas/rectangle.h"
#include "engine/text/layout.h"
#include "localisation/labels/AutoScrollSettings.h"

class Label;

// A mask inside which a long label scrolls as a single line. It takes the label's place, and the label becomes its
// child.
class TextScroller : public Component {
public:
    static TextScroller& StartScrolling(Label& label);
    void StopScrolling();  // restores the label and destroys the mask
    const TextStyle& StyleAtRest() const { return _style; }
    AutoScrollSettings settings;

protected:
    void LateUpdate() override;

private:
    Ref<Label> _label;
    TextStyle _style;  // the label's style before it began to scroll
};
