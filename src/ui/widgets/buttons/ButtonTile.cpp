#include "engine/canvas/button.h"
#include "engine/data/content.h"

namespace {
// A tile that sells one thing: a press anywhere on the tile counts as a press on the button in it. Other parts of the
// tile that can be pressed still take their own presses.
class ButtonTile : public Component, public TouchRedirect {
public:
    SceneObject* aim() const override;

protected:
    Ref<SceneObject> _buttons;  // holds several buttons, of which one is shown
};
}  // namespace

CONTENT(ButtonTile, "buttons", _buttons)

SceneObject* ButtonTile::aim() const {
    Button* button = _buttons->getBelow<Button>(false);
    return button ? &button->object() : nullptr;
}
