#include "ui/widgets/buttons/ButtonTile.h"

#include "engine/data/content.h"

CONTENT(ButtonTile, "buttons", _buttons)

void ButtonTile::Pass(void (Button::*touched)(const Touch&), const Touch& touch) {
    if (Button* button = _buttons->getBelow<Button>(false)) (button->*touched)(touch);
}
