#pragma once
#include "engine/data/fields.h"

class Button;

// Green: the main action, even if it costs an in-game currency other than gems. Pink: pay with gems. Gold: pay with
// real money. Violet: watch a video. Blue: neutral actions, such as going back. Red: decline or delete. Cream: options
// and minor actions. Grey: not available or not affordable.
ENUM(ButtonColor, Green, Blue, Pink, Gold, Violet, Red, Cream, Grey)

// Changes the colour of a button. Its sprites must have names that end in a colour, such as "button_large_green".
void SetButtonColor(Button& button, ButtonColor color);
