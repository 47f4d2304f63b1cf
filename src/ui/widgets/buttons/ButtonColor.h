#pragma once
#include "engine/data/fields.h"

class Button;

// Green collects and spends gold, pink spends gems, gold costs money, violet plays a video, blue leads on, red refuses.
ENUM(ButtonColor, Green, Blue, Pink, Gold, Violet, Red, Cream, Grey)

// Changes the colour of a button. Its sprites must have names that end in a colour, such as "button_large_green".
void SetButtonColor(Button& button, ButtonColor color);
