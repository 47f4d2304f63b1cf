#include "engine/canvas/button.h"
#include "engine/data/content.h"

namespace {
// A tile with a single main button, such as an offer: pressing the tile anywhere presses that button. Other controls on
// the tile still get their own presses.
class ButtonTile : public Component, public TouchRedirect {
public:
    SceneObject* aim() const override;

protected:
    Ref<SceneObject> _buttons;  // parent of the tile's buttons, of which one is active
};
}  // namespace

CONTENT(ButtonTile, "buttons", _buttons)

SceneObject* ButtonTile::aim() const {
    Button* button = _buttons->getBelow<Button>(false);
    return button ? &button->object() : nullptr;
}
