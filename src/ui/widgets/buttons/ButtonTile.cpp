#include "ui/widgets/buttons/ButtonTile.h"

#include "engine/canvas/button.h"
#include "engine/data/content.h"

CONTENT(ButtonTile, "buttons", _buttons)

SceneObject* ButtonTile::aim() const {
    Button* button = _buttons->getBelow<Button>(false);
    return button ? &button->object() : nullptr;
}
