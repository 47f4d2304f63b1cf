#pragma once
#include "engine/data/fields.h"

class Button;

// Green collects and spends gold, pink spends gems, gold costs money, violet plays a video, blue leads on, red refuses.
ENUM(ButtonColor, Green, Blue, Pink, Gold, Violet, Red, Cream, Grey)

// Gives a glazed button of any size this colour.
void SetButtonColor(Button& button, ButtonColor color);
