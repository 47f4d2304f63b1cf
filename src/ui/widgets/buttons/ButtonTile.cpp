#include "engine/canvas/button.h"
#include "engine/data/content.h"

namespace {
// A tile that sells one thing: a finger anywhere on it uses the button in it. What else can be pressed there answers
// for itself.
class ButtonTile : public Component, public Tile {
public:
    SceneObject* aim() const override;

protected:
    Ref<SceneObject> _buttons;  // of which one is shown
};
}  // namespace

CONTENT(ButtonTile, "buttons", _buttons)

SceneObject* ButtonTile::aim() const {
    Button* button = _buttons->getBelow<Button>(false);
    return button ? &button->object() : nullptr;
}
